/**
 * Draws the app's pictures (`npm run pictures`). They are committed, so the build doesn't need this.
 * With `--check` it draws nothing and fails when the source names a picture that isn't there.
 */
import { existsSync, globSync, mkdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import {
  academyCode, appLogo, avatar, banners, cardGround, colours, disc, feedbackDay, howTo, line, medal, noData, onlyPaper, optimised, papers,
  podium, poster, sampleCard, shots, silhouette, slides, solid, spinner, splash, stamp, tile, typeface, withDot,
} from './drawings.ts';

const { accent, dark, green, grey, ink, orange, pale, red, white, yellow } = colours;

/** All pictures by their path below `src/assets/`. The names of icons are those of tabler.io/icons. */
const pictures: Record<string, string | string[]> = {
  'imgs/logo.png': appLogo(512),
  'imgs/icon.png': appLogo(64),
  'sales-icon/version-icon.png': appLogo(240),
  'sales-icon/splash.png': splash(),

  // Header, white on dark
  'sales-icon/back.png': line('chevron-left', white),
  'sales-icon/back-black.png': line('chevron-left', dark),
  'sales-icon/check.png': line('filter', white),
  'sales-icon/choose.png': line('selector', white),
  'sales-icon/clock.png': line('history', white),
  'sales-icon/edit.png': line('edit', white),
  'sales-icon/photo-icon.png': line('camera', white),
  'sales-icon/qrcode-icon.png': line('qrcode', white),
  'sales-icon/scan-icon.png': line('scan', white),
  'sales-icon/share-icon.png': line('share-2', white),
  'sales-icon/suggest-icon.png': line('message-report', white),
  'sales-icon/three-point.png': line('dots', white),

  // Bottom tabs
  'sales-icon/icon-home-off.png': line('home', grey),
  'sales-icon/icon-home-on.png': solid('home', accent),
  'sales-icon/icon-office-off.png': line('briefcase', grey),
  'sales-icon/icon-office-on.png': solid('briefcase', accent),
  'sales-icon/icon-discern-off.png': line('chart-pie', grey),
  'sales-icon/icon-discern-on.png': solid('chart-pie', accent),
  'sales-icon/icon-chat-off.png': line('message', grey),
  'sales-icon/icon-chat-on.png': solid('message', accent),
  'sales-icon/icon-chat-off-badge.png': withDot(line('message', grey)),
  'sales-icon/icon-chat-on-badge.png': withDot(solid('message', accent)),
  'sales-icon/icon-mine-off.png': line('user', grey),
  'sales-icon/icon-mine-on.png': solid('user', accent),

  // Office: customers
  'sales-icon/claim-icon.png': tile('user-plus'),
  'sales-icon/clues_into.png': tile('filter'),
  'sales-icon/latent_customer_follow_up.png': tile('user-heart'),
  'sales-icon/passenger_flow_reception.png': tile('users-group'),
  'sales-icon/to_shop.png': tile('building-store'),
  'sales-icon/test-drive-icon.png': tile('steering-wheel'),
  'sales-icon/fail-reviewed.png': tile('user-x'),
  'sales-icon/collision-sheet-reviewed.png': tile('arrows-diff'),
  'sales-icon/onlinOrder-icon.png': tile('device-mobile'),

  // Office: sales
  'sales-icon/order1.png': tile('clipboard-text'),
  'sales-icon/quote.png': tile('calculator'),
  'sales-icon/contract.png': tile('signature'),
  'sales-icon/deal.png': tile('cash'),
  'sales-icon/actual-sales-reviewed.png': tile('clipboard-check'),
  'sales-icon/customerCare.png': tile('heart-handshake'),
  'sales-icon/car-icon.png': tile('car'),
  'sales-icon/deliveryPicture.png': tile('photo'),
  'sales-icon/insurance-icon.png': tile('shield-check'),
  'sales-icon/site-inspection-icon.png': tile('checklist'),
  'sales-icon/order-by-stages-icon.png': tile('calendar-dollar'),
  'sales-icon/delivery-icon.png': tile('key'),
  'sales-icon/target-manage.png': tile('target-arrow'),
  'sales-icon/feedback-icon.png': tile('headset'),
  'sales-icon/kpi.png': tile('chart-bar'),

  // Office: vehicles
  'car-manage-icon/diaobo.png': tile('arrows-exchange'),
  'car-manage-icon/yiku.png': tile('forklift'),
  'car-manage-icon/kucun.png': tile('car-garage'),
  'car-manage-icon/shouche.png': tile('truck-delivery'),
  'car-manage-icon/diaoboshouche.png': tile('transfer-in'),
  'car-manage-icon/yikushouche.png': tile('package-import'),
  'car-manage-icon/wangdianbeian.png': tile('map-pin'),
  'car-manage-icon/cangkubeian.png': tile('building-warehouse'),

  // My page
  'sales-icon/school.png': line('school', accent),
  'sales-icon/my-wechat.png': line('messages', accent),
  'sales-icon/scan.png': line('scan', accent),
  'sales-icon/setting.png': line('settings', accent),
  'sales-icon/operation.png': line('book', accent),
  'sales-icon/suggest1-icon.png': line('message-report', accent),
  'sales-icon/warn.png': line('info-circle', accent),
  'sales-icon/matic.png': line('arrows-exchange', grey),
  'sales-icon/qinglan-icon.png': disc('mountain', accent),
  'sales-icon/Hengchuan-icon.png': disc('ripple', orange),
  'sales-icon/qiwei-icon.png': disc('messages', green),
  'sales-icon/wx-share-icon.png': disc('message-2', green, 144),
  'sales-icon/wx-circle-share-icon.png': disc('photo-circle', accent, 144),
  'sales-icon/shorcutsQrcode.png': line('qrcode', '#000000'),

  // Marks and choices
  'sales-icon/choose1.png': solid('circle-check', accent),
  'sales-icon/choose2.png': line('circle', pale),
  'sales-icon/choose3.png': solid('alert-circle', orange),
  'sales-icon/choose4.png': solid('circle-minus', pale),
  'sales-icon/choose-finish.png': solid('circle-check', green),
  'sales-icon/close.png': solid('circle-x', grey),
  'sales-icon/chebox-true.png': solid('square-check', accent),
  'sales-icon/chebox-false.png': line('square', pale),
  'sales-icon/tick.png': line('check', accent),
  'sales-icon/starLevel-yellow.png': solid('star', yellow),
  'sales-icon/starLevel-gray.png': solid('star', pale),
  'sales-icon/bulb_true.png': solid('bulb', yellow),
  'sales-icon/bulb_false.png': line('bulb', grey),
  'sales-icon/love.png': solid('heart', red),
  'sales-icon/car_right.png': solid('car', accent),
  'sales-icon/sex-y.png': line('gender-male', accent),
  'sales-icon/sex-x.png': line('gender-female', '#e8679a'),
  'sales-icon/certify.png': stamp('check', '#9fe0b0'),
  'sales-icon/unCertify.png': stamp('question-mark', '#c5cdf2'),
  'sales-icon/stamp-done.png': stamp('check', green),
  'sales-icon/stamp-invited.png': stamp('calendar-check', orange),
  'sales-icon/rank1.png': medal('#f2b632'),
  'sales-icon/rank2.png': medal('#a9b4c4'),
  'sales-icon/rank3.png': medal('#d2935d'),
  'sales-icon/success-icon1.png': solid('circle-check', green),
  'sales-icon/warn-icon1.png': solid('alert-circle', orange),
  'sales-icon/error-icon1.png': solid('circle-x', red),
  'sales-icon/warn-icon.png': solid('alert-circle', orange),

  // Small controls
  'sales-icon/add.png': line('circle-plus', accent),
  'sales-icon/add_2.png': disc('plus', accent, 168),
  'sales-icon/check_less.png': disc('minus', red, 72),
  'sales-icon/clear-input.png': solid('circle-x', grey),
  'sales-icon/icon-clear-search.png': solid('circle-x', grey),
  'sales-icon/icon-search.png': line('search', grey),
  'sales-icon/show-psd.png': line('eye', grey),
  'sales-icon/hide-psd.png': line('eye-off', grey),
  'sales-icon/close-modal-icon.png': line('x', ink),
  'sales-icon/tucao-alert-close.png': line('circle-x', white),
  'sales-icon/doubt.png': line('help-circle', grey),
  'sales-icon/copy.png': line('copy', accent),
  'sales-icon/picture.png': line('photo', accent),
  'sales-icon/sound-recording.png': line('circle-play', accent),
  'sales-icon/calculator-icon.png': line('calculator', accent),
  'sales-icon/target.png': line('target-arrow', accent),
  'sales-icon/inventory.png': line('car-garage', accent),
  'sales-icon/inventory_clock.png': line('clock', accent),
  'sales-icon/loading.gif': Array.from({ length: 12 }, (_, i) => spinner(i / 12)),
  'icon/talk.png': line('message-dots', accent),
  'icon/talk-close.png': line('x', grey),

  // Ways to reach a customer
  'sales-icon/wechat.png': disc('messages', green),
  'sales-icon/wechat2.png': disc('messages', pale),
  'sales-icon/icon-chat.png': disc('messages', green),
  'sales-icon/icon-chat1.png': disc('messages', pale),
  'sales-icon/email.png': disc('mail', orange),
  'sales-icon/phone.png': disc('phone', accent),
  'sales-icon/a-call1.png': disc('phone', pale),
  'sales-icon/a-call2.png': disc('phone', accent),
  'sales-icon/a-email1.png': disc('mail', pale),
  'sales-icon/a-email2.png': disc('mail', accent),
  'sales-icon/a-wx1.png': disc('messages', pale),
  'sales-icon/a-wx2.png': disc('messages', accent),
  'sales-icon/a-mess1.png': disc('mountain', pale),
  'sales-icon/a-mess2.png': disc('mountain', accent),

  // Chat
  'sales-icon/sysm-icon.png': disc('bell', accent, 144),
  'sales-icon/busm-icon.png': disc('clipboard-text', orange, 144),
  'sales-icon/usecar-club.png': disc('steering-wheel', green, 144),
  'sales-icon/buycar-club.png': disc('shopping-bag', red, 144),
  'sales-icon/sound.png': line('microphone', ink),
  'sales-icon/expression.png': line('mood-smile', ink),
  'sales-icon/choice.png': line('circle-plus', ink),
  'sales-icon/photo.png': line('photo', ink),
  'sales-icon/shot.png': line('camera', ink),
  'sales-icon/VR.png': line('cardboards', ink),
  'sales-icon/folder.png': line('folder', ink),

  // Steps of an instalment application
  'sales-icon/stages/first.png': disc('file-text', pale),
  'sales-icon/stages/first-active.png': disc('file-text', accent),
  'sales-icon/stages/second.png': disc('rubber-stamp', pale),
  'sales-icon/stages/second-active.png': disc('rubber-stamp', accent),
  'sales-icon/stages/second-fail.png': disc('x', red),
  'sales-icon/stages/third.png': disc('wallet', pale),
  'sales-icon/stages/third-active.png': disc('wallet', accent),
  'sales-icon/stages/fourth.png': disc('signature', pale),
  'sales-icon/stages/fourth-active.png': disc('signature', accent),
  'sales-icon/stages/fifth.png': disc('cash', pale),
  'sales-icon/stages/fifth-active.png': disc('cash', accent),
  'sales-icon/stages/arrow.png': line('arrow-right', accent),

  // People
  'sales-icon/avatar.png': silhouette(),
  'sales-icon/avatar-girl.png': silhouette(true),
  'avatar/avatar1.png': avatar({ hair: '#7a4b2f', top: green }, '#ddf1e3'),
  'avatar/avatar2.png': avatar({ woman: true, hair: '#7a4b2f', top: orange }, '#fdeedd'),

  // Papers
  'sales-icon/id-card-bg.png': cardGround(),
  'sales-icon/id-front-bg.png': onlyPaper(papers.idCard()),
  'sales-icon/on1.png': onlyPaper(sampleCard()),
  'sales-icon/driver-license-on-bg.png': onlyPaper(papers.licence()),
  'sales-icon/driver-license-off-bg.png': onlyPaper(papers.licenceBack()),
  'sales-icon/fapiao-front-bg.png': onlyPaper(papers.invoice()),
  'sales-icon/upload-bg.png': howTo(papers.idCard()),
  'sales-icon/upload-fapiao-bg.png': howTo(papers.invoice()),

  // Scenes
  'sales-icon/noData.png': noData(),
  'sales-icon/qinglan_logo.png': disc('mountain', accent, 240),
  'sales-icon/rostrum.png': podium(),
  'sales-icon/rostrum1.png': podium(),
  'sales-icon/optimize.png': optimised(),
  'sales-icon/tucao-alert-top.png': feedbackDay(),
  'sales-icon/thumbs-up.png': disc('thumb-up', accent, 240),
  'sales-icon/academy-qr.jpg': academyCode(),
  'banner/pic1.jpg': banners.showroom(),
  'banner/pic2.jpg': banners.hills(),
  'banner/pic3.jpg': banners.evening(),
  'banner/pic4.jpg': banners.coast(),
  'banner/pic5.jpg': banners.charging(),
  'banner/pic6.jpg': banners.keys(),
  'banner/start/start4.jpg': slides.welcome(),
  'banner/start/start5.jpg': slides.drive(),
  'banner/start/start6.jpg': slides.handover(),
  'banner/wxshareBg.png': poster(),
  'banner/1.png': academyCode(),

  // What the demo phone's camera sees
  'demo/face.jpg': shots.face(),
  'demo/id-card.jpg': shots.idCard(),
  'demo/licence.jpg': shots.licence(),
  'demo/car.jpg': shots.car(),
  'demo/invoice.jpg': shots.invoice(),
};

const root = join(import.meta.dirname, '..');

async function draw(path: string, drawing: string | string[]): Promise<void> {
  const file = join(root, 'src/assets', path);
  mkdirSync(dirname(file), { recursive: true });
  if (Array.isArray(drawing)) {
    await sharp(drawing.map(frame => Buffer.from(frame)), { join: { animated: true } }).gif({ delay: drawing.map(() => 80) }).toFile(file);
  } else if (path.endsWith('.jpg')) {
    await sharp(Buffer.from(drawing)).flatten({ background: white }).jpeg({ quality: 82, mozjpeg: true }).toFile(file);
  } else {
    await sharp(Buffer.from(drawing)).png({ palette: true, effort: 10 }).toFile(file);
  }
}

/** Whether the papers' font is installed. Without it, texts look different with each other font that stands in for it. */
async function hasTypeface(): Promise<boolean> {
  const [serif, monospace] = await Promise.all(['serif', 'monospace'].map(other => sharp(Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="90" height="40"><text y="30" font-size="24" font-family="${typeface}, ${other}">Ag</text></svg>`,
  )).raw().toBuffer()));
  return serif.equals(monospace);
}

/** Returns the pictures that the source names but that don't exist. It can't find names that are put together from parts. */
function missing(): string[] {
  return globSync(['src/**/*.{ts,html,scss,webmanifest}', 'demo/**/*.ts'], { cwd: root }).flatMap(file => {
    const named = readFileSync(join(root, file), 'utf8').match(/\bassets\/[\w/.-]+\.(png|jpg|gif|svg|webp)\b/g) ?? [];
    return [...new Set(named)].filter(picture => !existsSync(join(root, 'src', picture))).map(picture => `${file}: ${picture} is missing`);
  });
}

if (process.argv.includes('--check')) {
  const faults = missing();
  faults.forEach(fault => console.error(fault));
  process.exitCode = faults.length ? 1 : 0;
} else {
  const all = Object.entries(pictures);
  const drawable = (await hasTypeface()) ? all : all.filter(([, drawing]) => !drawing.includes('<text'));
  await Promise.all(drawable.map(([path, drawing]) => draw(path, drawing)));
  if (drawable.length < all.length) {
    console.log(`The pictures with texts stay as they are, since they need the font ${typeface}.`);
  }
}
