import { inject } from '@angular/core';
import { uploadFileOfType } from '#api/lookups';
import { phone, type QuickAction } from '#platform/phone';
import { fileAt } from '#platform/web';
import { AudioPlayerService } from '#services/contact/audio';
import { LoadingService } from '#services/dialogs/loading';
import { middleToast, toast } from '#services/dialogs/toast';
import { FontSizeService } from '#services/fontSize';
import { fixOptions } from '#services/location';
import { Navigation } from '#services/navigation/navigation';
import { PageStack } from '#services/navigation/pageStack';
import { PhotoCompressService } from '#services/photoCompress';
import { appConfig } from '#settings/config';
import { _uuid, drawPoster, noisyPicture } from './drawings';
import { recorder } from './recorder';
import { type AtLeave, dataUrlOf, native, type Test } from './test';

const { samples } = appConfig;

const quickActions: QuickAction[] = [
  { type: 'checkin', title: 'Check in', subtitle: 'Quickly check in', icon: 'square.and.pencil' },
  { type: 'share', title: 'Share', subtitle: 'Share like you care', icon: 'square.and.arrow.up' },
  { type: 'search', title: 'Search', icon: 'magnifyingglass' },
  { type: '', title: 'Show favorites', icon: 'GMVideoIcon' },
];

const makeImage = () => drawPoster(
  { width: 750, height: 1334 },
  { src: 'assets/banner/wxshareBg.png', pos: [0, 0], width: 750, height: 1334 },
  [{ src: 'assets/banner/1.png', pos: [280, 610], width: 190, height: 190 }],
  [
    { txt: 'hhhhhh', color: '#fff', font: 'bold 42px Arial', pos: [100, 100] },
    { txt: 'tyghghjjj', color: '#333', font: 'bold 36px Arial', pos: [150, 750] },
  ],
);

/** Tests of the app's own services, and buttons that open a few pages. */
export function serviceTests(atLeave: AtLeave, showPoster: (poster: string) => void): Test[] {
  const audio = inject(AudioPlayerService);
  const compressor = inject(PhotoCompressService);
  const fontSize = inject(FontSizeService);
  const loading = inject(LoadingService);
  const navigation = inject(Navigation);
  const stack = inject(PageStack);
  const recording = recorder();

  /** Plays the recording while it is being uploaded. */
  async function testPlay(): Promise<void> {
    const file = await recording.file();
    if (!file) {
      return;
    }
    const address = URL.createObjectURL(file);
    const sound = phone.sound.play(address);
    atLeave(() => {
      sound.release();
      URL.revokeObjectURL(address);
    });
    const form = new FormData();
    form.append('file', new File([file], 'record', { type: 'audio/mp4a-latm' }));
    console.log('uploaded', (await loading.during(uploadFileOfType('potential', form), '上传音频中...')).data);
  }

  function gaodeTest(): void {
    atLeave(phone.location.watch(fixOptions, fix => console.log('position', fix)));
    phone.location.fix(fixOptions).then(fix => console.log('one position', fix), console.warn);
  }

  async function compress(): Promise<void> {
    const picture = new File([compressor.dataUrlToFile(noisyPicture(1125, 2001))], 'sample.png', { type: 'image/png' });
    compressor.compress(picture, async small => console.log('compressed', picture.size, small.size, (await dataUrlOf(small)).length));
  }

  async function share(to: 'session' | 'timeline'): Promise<void> {
    const isDirect = phone.kind === 'ios' && to === 'session';
    if (!isDirect) {
      await loading.during(phone.camera.save(samples.picture, _uuid()), '微信分享中...');
    }
    try {
      const [, picture] = (await dataUrlOf(await fileAt(samples.picture))).split(',');
      await phone.camera.share(picture, to);
      toast.success('分享成功');
    } catch (failure) {
      toast.error(isDirect ? failure : '分享失败');
    }
  }

  /** The app sets its own quick actions again at the next start. Only iOS has them. */
  function setThreeDeeTouch(): void {
    if (phone.kind !== 'ios') {
      throw new Error('只有 iOS 有快捷入口');
    }
    phone.shell.quickActions(quickActions, type => console.log('quick action', type));
  }

  async function save(): Promise<void> {
    try {
      await phone.camera.save(samples.picture, '积分运营截图');
      toast.success('保存成功');
    } catch (failure) {
      (failure as { code?: string }).code === 'accessDenied' ? toast.warn('获取权限失败') : toast.error('保存失败');
    }
  }

  return [
    {
      id: 21,
      name: '开始录音',
      async run() {
        atLeave(() => void recording.stop().catch(() => undefined));
        await native(recording.start);
      },
    },
    { id: 22, name: '停止录音', run: () => recording.stop() },
    { id: 23, name: '播放录音', run: testPlay },
    {
      id: 24,
      name: 'TransitionDemoPage',
      run: async () => console.log('handed back', await navigation.openModal('TransitionDemoPage', {}, 'modal-from-bottom1')),
    },
    { id: 25, name: '音频播放器', run: () => audio.getAudioPlayer(samples.recording) },
    { id: 28, name: '允许休眠', run: () => native(() => phone.shell.keepAwake(false)) },
    { id: 29, name: '地图导航', run: () => stack.push('GaodelocationPage') },
    { id: 30, name: '高德调试', run: () => native(gaodeTest) },
    { id: 31, name: '扫码核销', run: () => stack.push('ScanWriteOffPage') },
    { id: 32, name: '图片压缩', run: compress },
    { id: 33, name: '电话录音', run() {} },
    { id: 34, name: '文字变大', run: () => fontSize.resize(16) },
    { id: 35, name: '文字变小', run: () => fontSize.resize(12.5) },
    { id: 36, name: '获取设备id', run: async () => middleToast(`uniqueDeviceID is: ${await native(() => phone.shell.deviceId())}`, true) },
    { id: 37, name: '通讯录', run: () => stack.push('AddressBookPage1') },
    { id: 39, name: '分享给微信好友', run: () => share('session') },
    { id: 40, name: '分享朋友圈', run: () => share('timeline') },
    { id: 41, name: '保存图片', run: save },
    { id: 42, name: '生成图片', run: async () => showPoster(await makeImage()) },
    { id: 43, name: '试驾工单', run: () => stack.push('BuyCarOpinonPage') },
    { id: 44, name: '配置ios快捷入口', run: setThreeDeeTouch },
  ];
}
