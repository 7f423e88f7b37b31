import { inject } from '@angular/core';
import { phone } from '#platform/phone';
import { fileAt } from '#platform/web';
import { tell } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { middleToast, toast } from '#services/dialogs/toast';
import { appConfig } from '#settings/config';
import { type AtLeave, dataUrlOf, native, type Test } from './test';

const { samples } = appConfig;

const barColours = ['#ffffff', '#1C2A3A', '#333F48', '#00000000', '#000000', '#485CC7'];
const windowLook = 'statusbarcolor=#ffffff,toolbarheight=44,toolbarcolor=#f0f0f0,titlecolor=#003264,showpagetitle=yes';
const MOST_UPLOADS = 2;
/** Milliseconds. */
const LONGEST_RECORDING = 10_000;
const LONGEST_INDICATOR = 10_000;

/** Tests of the phone's services, under their names in the code. */
export function phoneTests(atLeave: AtLeave): Test[] {
  const loading = inject(LoadingService);
  let splashHidden = false;
  let uploaded = 0;

  const takePicture = async (quality: number) => {
    const picture = await phone.camera.take({ quality, width: 1000, unsaved: true });
    return picture && fileAt(`data:image/jpeg;base64,${picture}`);
  };

  /** Shows what a service returns, or why it fails. */
  const showAnswer = async (asked: Promise<string | undefined>) => {
    const answer = await asked.catch(textOf);
    if (answer) {
      middleToast(answer);
    }
  };

  async function upload(): Promise<void> {
    if (uploaded >= MOST_UPLOADS) {
      toast.default(`抱歉,最多上传${MOST_UPLOADS}张图片.`, 3000);
      return;
    }
    let picture: Blob | undefined | '';
    try {
      picture = await takePicture(60);
    } catch (failure) {
      await tell(JSON.stringify(textOf(failure)), { title: '上传图片失败' });
    }
    if (!picture) {
      return;
    }
    const form = new FormData();
    form.append('file', picture, `${Date.now()}.jpg`);
    const sending = fetch(samples.uploads, { method: 'POST', body: form });
    try {
      await loading.during(Promise.race([sending, new Promise(end => setTimeout(end, LONGEST_INDICATOR))]), '图片上传中。。');
      const { status } = await sending;
      if (status !== 200) {
        throw new Error(String(status));
      }
      uploaded++;
    } catch (failure) {
      await tell(JSON.stringify(textOf(failure)), { title: '失败' });
    }
  }

  async function film(): Promise<void> {
    const address = await phone.camera.film();
    console.log('film', address && (await dataUrlOf(await fileAt(address))).length);
  }

  async function record(): Promise<void> {
    const recording = phone.sound.record();
    await new Promise<void>(end => {
      atLeave(end);
      setTimeout(end, LONGEST_RECORDING);
    });
    const { uri, name } = await recording.stop();
    console.log('recorded', name);
    await phone.files.remove(uri);
  }

  return [
    { id: 1, name: 'camera.view（查看图片）', run: () => phone.camera.view([samples.picture], 0, true, '示例图片') },
    {
      id: 2,
      name: 'camera.take（拍照）',
      run: () => native(() => showAnswer(takePicture(80).then(file => file && `imageData${URL.createObjectURL(file)}`))),
    },
    { id: 3, name: 'phone.kind（平台）', run: () => middleToast(phone.kind === 'ios' ? 'ios' : 'android', true) },
    {
      id: 4,
      name: 'shell.device',
      async run() {
        const { model, maker, system, serial, uuid } = await phone.shell.device();
        middleToast(`Device is: ${model} ${maker} ${system} ${serial} uuid: ${uuid}`, true);
      },
    },
    { id: 6, name: 'FormData（文件上传）', run: () => native(upload) },
    {
      id: 7,
      name: 'shell.networks（managing Hotspot networks on Android）',
      run: async () => console.log('networks', await native(() => phone.shell.networks())),
    },
    {
      id: 11,
      name: 'shell.showSplash（启动画面）',
      run: () => native(() => {
        splashHidden = !splashHidden;
        splashHidden ? phone.shell.hideSplash() : phone.shell.showSplash();
      }),
    },
    {
      id: 12,
      name: 'shell.statusBar（状态栏）',
      run: () => native(() =>
        phone.shell.statusBar({ background: barColours[Math.floor(Math.random() * barColours.length)], content: 'light' })),
    },
    { id: 13, name: 'outside.open（打开网页）', run: () => void phone.outside.open(samples.page, windowLook) },
    { id: 14, name: 'camera.scan（扫一扫）', run: () => showAnswer(native(() => phone.camera.scan())) },
    { id: 15, name: 'files.choose（选择文件）', run: () => showAnswer(phone.files.choose('image/gif,video/*').then(file => file?.name)) },
    {
      id: 16,
      name: 'camera.pickMany(选择图片)',
      async run() {
        await tell('111');
        const picked = native(() => phone.camera.pickMany(9, { width: 800, quality: 80 }));
        const texts = picked.then(addresses => addresses.map(address => `Image URI: ${address}`), failure => [textOf(failure)]);
        (await texts).forEach(text => middleToast(text));
      },
    },
    {
      id: 17,
      name: 'camera.startPreview',
      async run() {
        const started = native(() => phone.camera.startPreview({ camera: 'rear', inFront: true, x: 0, y: 100, width: 1600, height: 900 }));
        atLeave(() => void started.then(() => phone.camera.stopPreview()).catch(() => undefined));
        await showAnswer(started.then(() => 'OK'));
      },
    },
    { id: 18, name: 'camera.film(录视频)', run: () => native(film) },
    { id: 19, name: 'camera.film(录视频)', run: async () => console.log('film', await native(() => phone.camera.film())) },
    { id: 20, name: 'sound.record(录音)', run: () => native(record) },
  ];
}

const textOf = (failure: unknown) => (failure instanceof Error ? failure.message : String(failure));
