import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { renderSVG } from 'uqr';
import type { Ask } from './api.ts';
import type { World } from './world.ts';

const colors = ['#4a6fa5', '#5f8a6b', '#a5694a', '#7d5f9c', '#3f8791', '#a3823c'];

function face(id: number, longHair: boolean): string {
  const hair = longHair ? 'M26 92V44a24 24 0 0 1 48 0v48Z' : 'M28 52V42a22 22 0 0 1 44 0v10Z';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path fill="#e6ecf3" d="M0 0h100v100H0z"/>
    <path fill="#3b3330" d="${hair}"/><ellipse cx="50" cy="50" rx="18" ry="22" fill="#f0c9a8"/>
    <path fill="#3b3330" d="M31 46q19-4 24-14 4 10 14 14-2-24-19-24t-19 24Z"/>
    <path fill="${colors[id % colors.length]}" d="M14 100q0-26 36-26t36 26Z"/></svg>`;
}

function course(id: number): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 100"><path fill="${colors[id % colors.length]}" d="M0 0h160v100H0z"/>
    <circle cx="${30 + id * 6}" cy="20" r="46" fill="#fff" opacity=".12"/><circle cx="80" cy="50" r="20" fill="#fff" opacity=".9"/>
    <path fill="${colors[id % colors.length]}" d="m74 40 16 10-16 10Z"/></svg>`;
}

const signature = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 80"><path fill="none" stroke="#1c2a3a" stroke-width="3"
  stroke-linecap="round" d="M14 48q22-38 30-24t-18 38 34-30q8-10 4 8t20-8 6 22 26-34-4 34 34-26q10-6 4 10t34-14"/></svg>`;

/** Serves the drawn pictures of the records, and the uploaded ones. Codes lead to this machine by its address in the `network`. */
export function pictureRoutes(world: World, network = 'localhost'): Hono {
  const routes = new Hono();
  const draw = (path: string, drawing: (id: number) => string) =>
    routes.get(path, c => c.body(drawing(parseInt(c.req.param('file') ?? '')), 200, { 'Content-Type': 'image/svg+xml' }));
  const whose = (number: number) =>
    world.people.find(({ unionId }) => unionId === number) ?? world.customers.find(({ id }) => id === String(number));
  draw('/face/:file', id => face(id, whose(id)?.woman ?? id % 2 === 0));
  draw('/course/:file', course);
  draw('/signature/:file', () => signature);
  routes.get('/code.svg', c => {
    const text = (c.req.query('text') ?? '').replace(/^http:\/\/(\w+\.)?localhost:/, `http://${network}:`);
    return c.body(renderSVG(text).replace('<svg', '<svg width="600" height="600"'), 200, { 'Content-Type': 'image/svg+xml' });
  });
  routes.get('/:name', c => {
    const picture = world.uploads.get(c.req.param('name'));
    const type = c.req.param('name').endsWith('.m4a') ? 'audio/mp4' : 'image/jpeg';
    return picture ? c.body(picture, 200, { 'Content-Type': type }) : c.notFound();
  });
  return routes;
}

/** The address of a picture with a QR code for a text. */
export const codePicture = (text: string) => `/pictures/code.svg?text=${encodeURIComponent(text)}`;

/** The address of the page on which a customer takes a step. It stands in the QR code that they scan with their own phone. */
export const stepAddress = ({ origin }: Ask, name: string, id: string) =>
  `${origin}/pages/step.html?${new URLSearchParams({ name, id })}`;

/** Decodes a URI-encoded base64 text. Returns nothing unless it is a JPEG picture. */
export function readPicture(text: unknown): Uint8Array<ArrayBuffer> | undefined {
  try {
    const bytes = new Uint8Array(Buffer.from(decodeURIComponent(String(text)), 'base64'));
    return bytes[0] === 0xff && bytes[1] === 0xd8 ? bytes : undefined;
  } catch {
    return undefined;
  }
}

/** Stores a picture or another file and returns its address. */
export function keepPicture(world: World, picture: Uint8Array<ArrayBuffer>, kind = 'jpg'): string {
  const name = `${randomUUID()}.${kind}`;
  world.uploads.set(name, picture);
  return `/pictures/${name}`;
}
