import { Component, input, output } from '@angular/core';
import { CameraPreview, takePreview } from './cameraPreview';

/** The front camera in a round window. Put it directly into an `ion-content` that doesn't scroll. */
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
  /** Somebody else is signed in, and wants to sign out. */
  readonly logout = output();
}

/** Takes a picture, if the camera runs, and returns it in the form that the back end wants: base64 text, encoded as a URI component. */
export async function takeFace(): Promise<string> {
  return encodeURIComponent((await takePreview({ width: 1024, height: 768, quality: 50 })) ?? '');
}
