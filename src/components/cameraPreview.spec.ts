import { TestBed } from '@angular/core/testing';
import { type Phone, usePhone } from '#platform/phone';
import { CameraPreview, takePreview } from './cameraPreview';

it('starts a camera that was refused at the next tap, once the user has allowed it', async () => {
  let allowed = false;
  let running = false;
  const camera = {
    startPreview: async () => (allowed ? void (running = true) : Promise.reject(new Error('denied'))),
    takePreview: async () => (running ? 'picture' : Promise.reject(new Error('Camera is not running'))),
    stopPreview: async () => void (running = false),
  };
  usePhone({ camera } as unknown as Phone);
  const fixture = TestBed.createComponent(CameraPreview);
  fixture.componentRef.setInput('camera', 'front');
  await fixture.whenStable();
  const tap = () => takePreview({ width: 1, height: 1, quality: 1 });
  await expect(tap()).rejects.toThrow('请先允许桐桐助手使用相机');
  allowed = true;
  expect([await tap(), await tap()]).toEqual([undefined, 'picture']);
  fixture.destroy();
  await expect(tap()).rejects.toThrow('Camera is not running');
});
