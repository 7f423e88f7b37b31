import { inject, Injectable } from '@angular/core';
import { actionSheetController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-action-sheet.js';
import { phone } from '#platform/phone';
import { LoadingService } from '#services/questions/loading';
import { ToastService } from '#services/questions/toast';
import { refuse } from './answers';
import { uploadBase64File } from '../lookups';

const FAILED = '上传图片失败，请重试！';

export type PictureSource = 'ask' | 'album' | 'camera';

/** Takes pictures and hands them to the server. */
@Injectable({ providedIn: 'root' })
export class Pictures {
  private readonly loading = inject(LoadingService);
  private readonly toast = inject(ToastService);

  /** A JPEG as base64 text, 1000 pixels wide; nothing when the user cancels or, which is told here, it fails. */
  async take(from: PictureSource = 'ask'): Promise<string | undefined> {
    const source = from === 'ask' ? await askForSource() : from;
    try {
      return source && (await (source === 'camera' ? phone.camera.take() : phone.camera.pick()));
    } catch {
      this.toast.error(FAILED);
      return undefined;
    }
  }

  /** The address under which the server stored the picture; a failure is told here. */
  async upload(picture: string, busy = '上传照片中...'): Promise<string | undefined> {
    try {
      const answer = await this.loading.during(uploadBase64File(encodeURIComponent(picture)), busy);
      return refuse(answer, 'error') ? undefined : answer.data.objectUrl;
    } catch {
      this.toast.error(FAILED);
      return undefined;
    }
  }
}

async function askForSource(): Promise<'camera' | 'album' | undefined> {
  defineCustomElement();
  const sheet = await actionSheetController.create({
    header: '请选择上传方式',
    buttons: [{ text: '拍照', role: 'camera' }, { text: '相册', role: 'album' }, { text: '取消', role: 'cancel' }],
  });
  await sheet.present();
  const { role } = await sheet.onDidDismiss();
  return role === 'camera' || role === 'album' ? role : undefined;
}
