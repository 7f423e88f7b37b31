import { readFileSync } from 'node:fs';

export const colours = {
  accent: '#485cc7',
  tint: '#eceffa',
  dark: '#1c2a3a',
  ink: '#333f48',
  grey: '#9aa3ae',
  pale: '#bfc6d3',
  white: '#ffffff',
  green: '#3fae5a',
  orange: '#f59a3c',
  red: '#f0524f',
  yellow: '#f7b500',
};

const { accent, tint, dark, ink, grey, pale, white, green, orange, red, yellow } = colours;

export function svg(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;
}

// Icons

/** An icon of the icon set, as a part of a drawing. */
function glyph(icon: string, colour: string, x: number, y: number, size: number, style: 'outline' | 'filled' = 'outline'): string {
  const file = readFileSync(new URL(import.meta.resolve(`@tabler/icons/${style}/${icon}.svg`)), 'utf8');
  const shapes = file.slice(file.indexOf('>') + 1, file.lastIndexOf('</svg>')).replace(/<path stroke="none" d="M0 0h24v24H0z"[^>]*>/, '');
  const paint = style === 'filled' ? `fill="${colour}"` : `fill="none" stroke="${colour}" stroke-width="2"`;
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 24 24" ${paint}
    stroke-linecap="round" stroke-linejoin="round">${shapes}</svg>`;
}

export function line(icon: string, colour: string): string {
  return svg(96, 96, glyph(icon, colour, 0, 0, 96));
}

export function solid(icon: string, colour: string): string {
  return svg(96, 96, glyph(icon, colour, 0, 0, 96, 'filled'));
}

/** A white icon on a round ground. */
export function disc(icon: string, ground: string, size = 96): string {
  return svg(size, size, `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}" fill="${ground}"/>
    ${glyph(icon, white, size * 0.2, size * 0.2, size * 0.6)}`);
}

/** An icon on a square with soft corners, as the entries of a menu have it. */
export function tile(icon: string, colour = accent, ground = tint): string {
  return svg(144, 144, `<rect width="144" height="144" rx="40" fill="${ground}"/>${glyph(icon, colour, 28, 28, 88)}`);
}

export function withDot(picture: string): string {
  return picture.replace(/<\/svg>$/, `<circle cx="80" cy="16" r="14" fill="${red}"/></svg>`);
}

export function stamp(icon: string, colour: string): string {
  return svg(192, 192, `<g transform="rotate(-15 96 96)" fill="none" stroke="${colour}">
    <circle cx="96" cy="96" r="86" stroke-width="6"/><circle cx="96" cy="96" r="70" stroke-width="3" stroke-dasharray="10 6"/>
    ${glyph(icon, colour, 52, 52, 88)}</g>`);
}

/** One frame of the spinner. `turn` is between 0 and 1. */
export function spinner(turn: number): string {
  return svg(96, 96, `<g transform="rotate(${turn * 360} 48 48)">${glyph('loader-2', white, 6, 6, 84)}</g>`);
}

export function appLogo(size: number): string {
  return svg(size, size, logo(0, 0, size));
}

/** The app's icon for phones that cut icons into shape. They always show at least the middle two thirds. */
export function launcherIcon(size: number): string {
  return svg(size, size, logo(size / 6, size / 6, (size * 2) / 3));
}

function logo(x: number, y: number, size: number): string {
  return `<rect x="${x}" y="${y}" width="${size}" height="${size}" rx="${size * 0.22}" fill="${accent}"/>
    ${glyph('steering-wheel', white, x + size * 0.17, y + size * 0.17, size * 0.66)}`;
}

// People

interface Looks {
  woman?: boolean;
  hair?: string;
  top?: string;
}

/** Head and shoulders in a square of 100 units. */
function bust({ woman, hair = '#3b3a45', top = accent }: Looks): string {
  const skin = '#f6cfb3';
  const hairdo = woman
    ? 'M32 44C33 28 42 21 53 22C63 23 68 31 68 44C61 41 53 36 49 29C45 36 39 41 32 44Z'
    : 'M32 43C28 24 40 15 53 17C67 17 72 28 68 43C67 36 64 33 60 31C50 34 42 33 36 32C34 35 33 39 32 43Z';
  return `${woman ? `<path d="M27 68C23 32 33 15 50 15S77 32 73 68C67 74 33 74 27 68Z" fill="${hair}"/>` : ''}
    <path d="M12 100C12 80 28 72 50 72S88 80 88 100Z" fill="${top}"/>
    <path d="M42 56H58V72C58 80 42 80 42 72Z" fill="#e9b896"/>
    <ellipse cx="50" cy="44" rx="18" ry="21" fill="${skin}"/>
    <path d="${hairdo}" fill="${hair}"/>
    <circle cx="43" cy="46" r="1.7" fill="${ink}"/><circle cx="57" cy="46" r="1.7" fill="${ink}"/>
    <path d="M44 55Q50 60 56 55" fill="none" stroke="#b9694f" stroke-width="1.8" stroke-linecap="round"/>`;
}

export function avatar(looks: Looks, ground = '#dbe1f7'): string {
  return svg(216, 216, `<clipPath id="round"><circle cx="108" cy="108" r="108"/></clipPath>
    <g clip-path="url(#round)"><rect width="216" height="216" fill="${ground}"/>
    <g transform="translate(0 8) scale(2.16)">${bust(looks)}</g></g>`);
}

/** Stands for whoever has no picture. */
export function silhouette(woman = false): string {
  return svg(216, 216, `<clipPath id="round"><circle cx="108" cy="108" r="108"/></clipPath>
    <g clip-path="url(#round)"><rect width="216" height="216" fill="#e3e8f1"/><g fill="#a3aec2">
    ${woman ? '<path d="M108 40C66 40 66 78 64 108C62 132 54 142 46 150H170C162 142 154 132 152 108C150 78 150 40 108 40Z"/>' : ''}
    <ellipse cx="108" cy="88" rx="37" ry="42"/><path d="M92 116H124V160H92ZM26 216C26 172 62 148 108 148S190 172 190 216Z"/></g></g>`);
}

// Cars and places

/** A car seen from its side, 200 units wide, standing on the height `y`. */
function car(x: number, y: number, width: number, colour: string): string {
  const wheel = (at: number) => `<circle cx="${at}" cy="57" r="14.5" fill="#20262e"/><circle cx="${at}" cy="57" r="8.5" fill="#c9d0da"/>
    <circle cx="${at}" cy="57" r="3" fill="#7d8794"/>`;
  return `<g transform="translate(${x} ${y}) scale(${width / 200}) translate(0 -71)">
    <ellipse cx="100" cy="70" rx="98" ry="4" fill="#000" opacity=".18"/>
    <path d="M5 48C4 38 7 31 14 28L36 23C46 11 58 4 78 3H104C122 3 134 11 146 24L178 29C190 31 196 37 196 46V54
      C196 57 194 59 191 59H10C7 59 5 57 5 54Z" fill="${colour}"/>
    <path d="M5 48H196V54C196 57 194 59 191 59H10C7 59 5 57 5 54Z" fill="#000" opacity=".22"/>
    <path d="M45 24C53 14 62 9 78 9H88V25H47C45 25 44 25 45 24Z" fill="#23303f"/>
    <path d="M93 9H104C118 9 127 15 136 25H93Z" fill="#23303f"/>
    <path d="M52 24L64 12L72 10L59 24Z M100 24L112 10L117 11L107 24Z" fill="#fff" opacity=".25"/>
    <path d="M90.5 9V48M94 31H102M50 31H58" stroke="#000" stroke-opacity=".3" stroke-width="1.5" fill="none" stroke-linecap="round"/>
    <path d="M183 32C190 34 194 37 195 41L184 40C181 38 181 34 183 32Z" fill="#fff3c4"/>
    <path d="M6 34C8 31 11 30 15 30L16 38L5.5 40Z" fill="#e2463f"/>
    <path d="M27 59A17 17 0 0 1 61 59Z M139 59A17 17 0 0 1 173 59Z" fill="#151a20"/>
    ${wheel(44)}${wheel(156)}</g>`;
}

function sky(width: number, height: number, top: string, bottom: string): string {
  return `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>
    <rect width="${width}" height="${height}" fill="url(#sky)"/>`;
}

/** A row of hills along the height `y`, each `length` wide and `height` high. */
function hills(width: number, y: number, length: number, height: number, colour: string): string {
  let path = `M${-length / 3} ${y}`;
  for (let x = -length / 3, tall = true; x < width; x += length, tall = !tall) {
    path += `q${length / 2} ${-2 * height * (tall ? 1 : 0.6)} ${length} 0`;
  }
  return `<path d="${path}V${y + 400}H${-length}V${y}Z" fill="${colour}"/>`;
}

/** Houses side by side, standing on the height `y`. */
function skyline(width: number, y: number, scale: number, colour: string, windows: string): string {
  const heights = [120, 190, 90, 230, 150, 260, 110, 180, 140, 210, 100, 170];
  let houses = '';
  for (let x = 0, i = 0; x < width; x += 74 * scale, i++) {
    const height = heights[i % heights.length]! * scale;
    houses += `<rect x="${x}" y="${y - height}" width="${64 * scale}" height="${height}" rx="${4 * scale}" fill="${colour}"/>`;
    for (let row = 0; row < height / scale / 34 - 1; row++) {
      houses += `<path d="M${x + 14 * scale} ${y - height + (20 + row * 32) * scale}h${36 * scale}" stroke="${windows}"
        stroke-width="${8 * scale}" stroke-dasharray="${(row + i) % 3 ? 14 * scale : 8 * scale} ${8 * scale}"/>`;
    }
  }
  return houses;
}

function road(width: number, y: number, height: number, colour = '#4a5361'): string {
  return `<rect y="${y}" width="${width}" height="${height}" fill="${colour}"/>
    <path d="M0 ${y + height * 0.62}H${width}" stroke="#fff" stroke-opacity=".75" stroke-width="${height * 0.05}"
      stroke-dasharray="${height * 0.7} ${height * 0.5}"/>`;
}

function tree(x: number, y: number, height: number): string {
  return `<path d="M${x} ${y}v${-height * 0.6}" stroke="#7a5b45" stroke-width="${height * 0.07}"/>
    <ellipse cx="${x}" cy="${y - height * 0.66}" rx="${height * 0.25}" ry="${height * 0.34}" fill="#4f9d69"/>`;
}

function plant(x: number, y: number, height: number): string {
  const leaf = (turn: number) => `<path d="M0 0C-14 -30 -10 -60 0 -78C10 -60 14 -30 0 0Z" transform="rotate(${turn})" fill="#4f9d69"/>`;
  return `<g transform="translate(${x} ${y}) scale(${height / 120})"><g transform="translate(0 -38)">
    ${[-48, 48, -24, 24, 0].map(leaf).join('')}</g>
    <path d="M-22 -42H22L16 0H-16Z" fill="#e8ecf3"/></g>`;
}

/** The inside of a showroom: a glass front towards the town, lamps and a bright floor from the height `floor`. */
function showroom(width: number, height: number, floor: number): string {
  const pane = width / Math.round(width / 240);
  let frames = '';
  for (let x = pane; x < width - 1; x += pane) {
    frames += `<path d="M${x} 0V${floor}" stroke="#fff" stroke-width="10"/>
      <path d="M${x - pane / 2} 0v${floor * 0.12}" stroke="${grey}" stroke-width="4"/>
      <path d="M${x - pane / 2 - 34} ${floor * 0.12 + 22}a34 30 0 0 1 68 0Z" fill="${yellow}"/>`;
  }
  return `${sky(width, floor, '#cfe0f7', '#f3f7fd')}${skyline(width, floor, floor / 420, '#b9cbe6', '#d9e5f5')}${frames}
    <rect y="${floor}" width="${width}" height="${height - floor}" fill="#dfe4ee"/>
    <rect y="${floor - 8}" width="${width}" height="16" fill="#fff"/>`;
}

function stage(x: number, y: number, width: number): string {
  return `<ellipse cx="${x}" cy="${y + 14}" rx="${width / 2}" ry="${width * 0.07}" fill="#bcc5d6"/>
    <ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${width * 0.07}" fill="#f6f8fc"/>`;
}

function banner(content: string): string {
  return svg(990, 450, content);
}

export const banners = {
  showroom: () => banner(`${showroom(990, 450, 320)}${stage(495, 385, 640)}${car(265, 390, 460, accent)}
    ${plant(90, 400, 150)}${plant(900, 400, 150)}`),
  hills: () => banner(`${sky(990, 450, '#8fc7ee', '#e9f6fb')}<circle cx="790" cy="110" r="46" fill="#ffe08a"/>
    ${hills(990, 330, 420, 130, '#a9d3bd')}${hills(990, 350, 300, 60, '#7fbd95')}${road(990, 350, 100)}${tree(120, 352, 120)}
    ${tree(880, 352, 150)}${car(290, 415, 400, white)}`),
  evening: () => banner(`${sky(990, 450, '#31386b', '#f2a07b')}<circle cx="860" cy="80" r="34" fill="#ffe9c9"/>
    ${skyline(990, 350, 0.95, '#2b3159', '#f7c873')}${road(990, 350, 100, '#2a2f45')}${car(330, 418, 400, red)}`),
  coast: () => banner(`${sky(990, 450, '#79c3ea', '#eaf7fb')}<circle cx="180" cy="110" r="44" fill="#fff3c4"/>
    <rect y="240" width="990" height="130" fill="#3f97c4"/>
    <path d="M60 280h120M300 262h90M520 300h140M760 270h110" stroke="#fff" stroke-opacity=".6" stroke-width="6" stroke-linecap="round"/>
    <path d="M640 240l34 -90v90Z M684 240v-70l40 70Z" fill="#fff"/>
    <path d="M0 350H990V370H0Z" fill="#f3dfb4"/>${road(990, 362, 88)}${car(150, 418, 390, orange)}`),
  charging: () => banner(`${sky(990, 450, '#bfe6da', '#f4fbf8')}${hills(990, 350, 360, 70, '#9bd0b5')}
    <rect y="350" width="990" height="100" fill="#cfd6e0"/>
    <rect x="760" y="170" width="90" height="200" rx="16" fill="#fff"/>${glyph('bolt', green, 775, 190, 60, 'filled')}
    <path d="M760 300C700 300 720 392 640 360" fill="none" stroke="${ink}" stroke-width="8"/>${tree(920, 356, 170)}
    ${car(230, 410, 430, green)}`),
  keys: () => banner(`<rect width="990" height="450" fill="${accent}"/><circle cx="760" cy="225" r="300" fill="#5b6ed3"/>
    <circle cx="760" cy="225" r="200" fill="#7184df"/>
    ${glyph('key', white, 90, 120, 200)}${car(470, 330, 460, yellow)}${confetti(990, 250)}`),
};

function confetti(width: number, height: number): string {
  const paints = [yellow, white, red, '#8fe0b0', orange];
  let pieces = '';
  for (let i = 0; i < 36; i++) {
    const [x, y] = [(i * 0.7549 % 1) * width, (i * 0.5698 % 1) * height];
    pieces += `<rect width="14" height="8" rx="2" transform="translate(${x} ${y}) rotate(${i * 47})" fill="${paints[i % 5]}"/>`;
  }
  return pieces;
}

/** Full-screen pictures; their lower end is dark, since white dots and a white button stand there. */
function slide(content: string): string {
  return svg(780, 1688, content);
}

export const slides = {
  welcome: () => slide(`${showroom(780, 1688, 1000)}<rect y="1000" width="780" height="688" fill="${accent}"/>
    ${plant(80, 1040, 230)}${plant(700, 1040, 230)}${stage(390, 1130, 700)}${car(110, 1140, 560, red)}`),
  drive: () => slide(`${sky(780, 1100, '#7fbfe9', '#eef8fc')}<circle cx="590" cy="330" r="80" fill="#ffe08a"/>
    ${hills(780, 980, 520, 260, '#a9d3bd')}${hills(780, 1040, 330, 90, '#7fbd95')}${road(780, 1060, 200)}
    <rect y="1260" width="780" height="428" fill="#3f7f5b"/>${glyph('map-pin', red, 290, 560, 200, 'filled')}
    ${tree(90, 1064, 260)}${car(110, 1190, 560, white)}`),
  handover: () => slide(`${sky(780, 1180, '#31386b', '#f2a07b')}${skyline(780, 1080, 2, '#2b3159', '#f7c873')}
    <rect y="1080" width="780" height="608" fill="#232840"/>${glyph('key', white, 270, 330, 240)}${car(90, 1190, 600, yellow)}
    ${confetti(780, 700)}`),
};

export function splash(): string {
  return svg(750, 1624, `<rect width="750" height="1624" fill="${dark}"/>${logo(285, 560, 180)}
    ${skyline(750, 1330, 1.1, '#24354a', '#2f435b')}<rect y="1330" width="750" height="294" fill="#15202d"/>
    ${car(145, 1400, 460, accent)}`);
}

export function poster(): string {
  return svg(750, 1334, `<rect width="750" height="1334" fill="${accent}"/><circle cx="375" cy="420" r="330" fill="#5b6ed3"/>
    ${car(115, 500, 520, yellow)}<rect x="60" y="570" width="630" height="700" rx="32" fill="#fff"/>`);
}

export function cardGround(): string {
  return svg(1029, 540, `<rect width="1029" height="540" rx="36" fill="${accent}"/>
    <circle cx="930" cy="70" r="260" fill="#5b6ed3" clip-path="url(#card)"/>
    <clipPath id="card"><rect width="1029" height="540" rx="36"/></clipPath><g opacity=".25">${car(560, 500, 430, white)}</g>`);
}

/** The app writes the names above the steps, whose tops are at 38, 50 (second) and 60 % (third) of the height. */
export function podium(): string {
  const step = (x: number, y: number, colour: string, place: number) => `
    <path d="M${x} ${y + 36}l40 -36h220l40 36Z" fill="${colour}" opacity=".55"/>
    <rect x="${x}" y="${y + 36}" width="300" height="${444 - y}" fill="${colour}"/>
    ${glyph(`rosette-number-${place}`, white, x + 96, y + 58, 108)}`;
  return svg(1029, 480, `${step(64, 240, '#8593cc', 2)}${step(664, 288, '#a3aedb', 3)}${step(364, 182, accent, 1)}`);
}

export function medal(colour: string): string {
  return svg(96, 96, glyph('rosette', colour, -4, -4, 104, 'filled'));
}

export function noData(): string {
  return svg(480, 360, `<ellipse cx="240" cy="312" rx="170" ry="20" fill="#e9ecf2"/>
    <rect x="140" y="50" width="180" height="240" rx="18" fill="#f3f5f9" stroke="${pale}" stroke-width="8"/>
    ${bars(176, 108, [110, 80, 110])}<circle cx="312" cy="222" r="48" fill="#fff" stroke="${grey}" stroke-width="10"/>
    <path d="M347 257l38 38" stroke="${grey}" stroke-width="16" stroke-linecap="round"/>`);
}

function bars(x: number, y: number, widths: number[], colour = pale, step = 44): string {
  return widths.map((width, i) => `<rect x="${x}" y="${y + i * step}" width="${width}" height="14" rx="7" fill="${colour}"/>`).join('');
}

export function optimised(): string {
  return svg(960, 240, `<rect width="960" height="240" rx="28" fill="${tint}"/>${glyph('rocket', accent, 400, 40, 160)}
    ${glyph('sparkles', yellow, 250, 70, 96, 'filled')}${glyph('sparkles', yellow, 616, 70, 96, 'filled')}`);
}

export function feedbackDay(): string {
  return svg(900, 330, `<path d="M0 0H900V330H0Z" fill="${accent}"/>
    <circle cx="450" cy="190" r="240" fill="#5b6ed3"/>
    ${glyph('speakerphone', white, 355, 70, 190)}${glyph('message-dots', '#c5cdf2', 150, 90, 110)}
    ${glyph('message-heart', '#c5cdf2', 640, 90, 110)}`);
}

// Papers

/** The font of the papers' texts. */
export const typeface = 'Noto Sans CJK SC';

/** Lines of text. Without them the paper shows grey bars. */
type Texts = string[] | undefined;

function lines(x: number, y: number, step: number, texts: Texts, widths: number[]): string {
  if (!texts) {
    return bars(x, y, widths, pale, step);
  }
  const font = `font-family="${typeface}" font-size="24" fill="${ink}"`;
  return texts.map((text, i) => `<text x="${x}" y="${y + i * step + 16}" ${font}>${text}</text>`).join('');
}

const paper = (ground: string) => `<rect x="3" y="3" width="594" height="374" rx="24" fill="${ground}" stroke="${pale}" stroke-width="6"/>`;

/** The papers are 600 × 380. */
export const papers = {
  idCard: (texts?: Texts) => `${paper(texts ? '#eaf2fb' : '#f7f9fc')}${lines(40, 56, 52, texts?.slice(0, 4), [150, 90, 210, 290])}
    ${lines(40, 316, 0, texts?.slice(4), [420])}${portrait(400, 50, 150, 190, !!texts)}`,
  licence: (texts?: Texts) => `${paper(texts ? '#f5f7ee' : '#f7f9fc')}
    <rect x="40" y="36" width="200" height="20" rx="10" fill="${texts ? accent : pale}"/>
    ${lines(40, 90, 46, texts, [260, 190, 290, 230, 260])}${portrait(420, 170, 130, 170, !!texts)}
    <rect x="440" y="50" width="90" height="90" rx="8" fill="none" stroke="${texts ? red : pale}" stroke-width="6"/>`,
  licenceBack: () => `${paper('#f7f9fc')}${bars(40, 60, [300, 420, 360, 400], pale, 46)}
    <path d="M40 300H560" stroke="${pale}" stroke-width="50" stroke-dasharray="6 8 14 6 4 10"/>`,
  invoice: (texts?: Texts) => `${paper(texts ? '#fffdf6' : '#f7f9fc')}
    <path d="M200 62H400M220 74H380" stroke="${texts ? '#b5543f' : pale}" stroke-width="6"/>
    <ellipse cx="500" cy="66" rx="62" ry="38" fill="none" stroke="${texts ? red : pale}" stroke-width="6"/>
    <path d="M40 120H560V340H40ZM40 176H560M40 284H560M300 120V284" fill="none" stroke="${texts ? '#b5543f' : pale}" stroke-width="4"/>
    ${lines(60, 140, 0, texts?.slice(0, 1), [170])}${lines(320, 140, 0, texts?.slice(1, 2), [200])}
    ${lines(60, 200, 44, texts?.slice(2, 4), [200, 140])}${lines(320, 200, 44, texts?.slice(4, 6), [160, 120])}
    ${lines(60, 304, 0, texts?.slice(6), [320])}`,
};

function portrait(x: number, y: number, width: number, height: number, painted: boolean): string {
  const person = painted ? bust({ woman: true, top: '#5b6ed3' }) : `<circle cx="50" cy="42" r="19" fill="${pale}"/>
    <path d="M14 100C14 78 30 70 50 70S86 78 86 100Z" fill="${pale}"/>`;
  return `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="0 0 100 100" preserveAspectRatio="xMidYMax">
    <rect y="-100" width="100" height="200" fill="${painted ? '#fff' : '#eceff5'}"/>${person}</svg>`;
}

export function sampleCard(): string {
  return papers.idCard(['姓名  宁溪', '性别  女', '出生  1992-05-16', '东屿省青禾市溪桥路8号', '910101199205162028']);
}

export function onlyPaper(content: string): string {
  return svg(600, 380, content);
}

/** Shows how to photograph a paper: inside the corners of a viewfinder. */
export function howTo(content: string): string {
  return svg(1020, 580, `<rect width="1020" height="580" rx="32" fill="${tint}"/><g transform="translate(210 100)">${content}</g>
    <g fill="none" stroke="${accent}" stroke-width="12" stroke-linecap="round">
    <path d="M170 120V80Q170 50 200 50H240M780 50H820Q850 50 850 80V120M850 460V500Q850 530 820 530H780M240 530H200Q170 530 170 500V460"/>
    </g>`);
}

// What the demo phone's camera sees

function onTable(content: string): string {
  return svg(1000, 720, `<rect width="1000" height="720" fill="#b9946d"/>
    <path d="M0 180H1000M0 400H1000M0 610H1000" stroke="#a98560" stroke-width="6"/>
    <g transform="rotate(-2 500 360) translate(95 105) scale(1.35)"><rect x="8" y="12" width="600" height="380" rx="24" opacity=".25"/>
    ${content}</g>`);
}

export const shots = {
  face: () => svg(1000, 1250, `<rect width="1000" height="1250" fill="#dfe7f1"/><rect x="640" width="260" height="1250" fill="#e9eff6"/>
    <g transform="translate(-50 150) scale(11)">${bust({ woman: true })}</g>`),
  idCard: () => onTable(sampleCard()),
  licence: () => onTable(papers.licence(['910101199205162028', '宁溪  女', '东屿省青禾市溪桥路8号', '1992-05-16', 'C1  2016-03-08'])),
  car: () => svg(1000, 720, `${showroom(1000, 720, 480)}${stage(500, 600, 900)}${car(110, 610, 780, accent)}`),
  invoice: () => onTable(papers.invoice(['宁溪', '2026-03-08', '青岚', '白色', '138,000.00', '17,940.00', 'DEM00000000000001'])),
};

/** The code of the academy app's download page, https://academy.example/app: one number in base 36 for each row of 29 modules. */
const academyRows = '8ti4xr 4ile0x 6gby3h 6gar8d 6gl9p9 4jav5t 8tz2pr 3u9s 582xeo 473vm1 3kitni 1j47ja 3pax8r 4ru4xs 4nxean 1g7ca '
  + '7ku6bm 4da4x5 671p9f lz80z 4j7z04 u13r 8tniaa 4j5h5p 6giho0 6gwoal 6gfx99 4ir0w2 8u4va2';

export function academyCode(): string {
  const modules = academyRows.split(' ').flatMap((row, y) =>
    [...parseInt(row, 36).toString(2).padStart(29, '0')].map((module, x) => (module === '1' ? `M${x + 4} ${y + 4}h1v1h-1z` : '')));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="444" height="444" viewBox="0 0 37 37" shape-rendering="crispEdges">
    <rect width="37" height="37" fill="#fff"/><path d="${modules.join('')}"/></svg>`;
}
