import { Component, input, output } from '@angular/core';
import { CameraPreview, takePreview } from './cameraPreview';

/** The user's face in a round window, to be put directly into an `ion-content` that doesn't scroll. */
@Component({
  selector: 'face-camera',
  templateUrl: './faceCamera.html',
  styleUrl: './faceCamera.scss',
  imports: [CameraPreview],
})
export class FaceCamera {
  readonly showCamera = input.required<boolean>();
  /** A picture is being processed. */
  readonly isWait = input.required<boolean>();

  readonly takePhoto = output();
  /** The user isn't the one that the app takes them for. */
  readonly logout = output();
}

/** What the camera sees now, as the back end takes pictures: base64 text, encoded as a URI component. */
export async function takeFace(): Promise<string> {
  return encodeURIComponent(await takePreview({ width: 1024, height: 768, quality: 50 }));
}
