import { inject, Injectable } from '@angular/core';
import { refuse } from '#api/answers';
import { uploadBase64File } from '#api/lookups';
import { FORBIDDEN, phone, type PictureOptions } from '#platform/phone';
import { LoadingService } from '#services/dialogs/loading';
import { askSheet } from '#services/dialogs/sheet';
import { toast } from '#services/dialogs/toast';

const FAILED = '上传图片失败，请重试！';

export type PictureSource = 'ask' | 'album' | 'camera';

export interface UploadOptions {
  /** Text of the busy indicator. */
  busy?: string;
  failure?: string;
  /** Shown in place of a refusal's own text. */
  text?: string;
  /** Other work on the picture, such as reading its text. The indicator stays until both have ended. */
  meanwhile?: Promise<unknown>;
}

/** Takes pictures and uploads them. */
@Injectable({ providedIn: 'root' })
export class Pictures {
  private readonly loading = inject(LoadingService);

  /** Returns a JPEG as base64 text, by default 1000 pixels wide, or nothing if the user cancels. A failure is shown here. */
  async take(from: PictureSource = 'ask', options?: PictureOptions): Promise<string | undefined> {
    const source = from === 'ask' ? await askForSource() : from;
    try {
      return source && (await (source === 'camera' ? phone.camera.take(options) : phone.camera.pick(options)));
    } catch (failure) {
      toast.error((failure as { code?: unknown }).code === FORBIDDEN ? failure : FAILED);
      return undefined;
    }
  }

  /** Uploads a picture and returns its address. A failure is shown here. */
  async upload(picture: string, { busy = '上传照片中...', failure = FAILED, text, meanwhile }: UploadOptions = {}): Promise<string | undefined> {
    const stored = uploadBase64File(encodeURIComponent(picture));
    await this.loading.during(Promise.allSettled([stored, meanwhile]), busy);
    const answer = await stored.catch(() => undefined);
    if (answer && refuse(answer, 'error', { text })) {
      return undefined;
    }
    const address = answer?.data?.objectUrl;
    if (!address) {
      toast.error(failure);
    }
    return address;
  }
}

async function askForSource(): Promise<'camera' | 'album' | undefined> {
  const source = await askSheet(['拍照', '相册'], { title: '请选择上传方式', no: '取消' });
  return source && (source === '拍照' ? 'camera' : 'album');
}
