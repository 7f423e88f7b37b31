import { readFile, stat } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import { unescape } from 'node:querystring';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Handler } from 'hono';

const types: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.m4a': 'audio/mp4',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};
const packed = /^(text|application)\/|svg/;
const hashedName = /-[A-Z0-9]{8}\.\w+$/i;

/** Higher qualities than 6 save one percent, but take a hundred times longer. */
const encodings: Record<string, (body: Buffer) => Promise<Buffer>> = {
  br: body => promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } }),
  gzip: promisify(gzip),
};

/** The compressed files, shared by all servers of this process. */
const cache = new Map<string, Promise<Buffer>>();

/** Serves the files of a folder. `change` can modify HTML pages. */
export function filesOf(folder: string, mount = '', change = (page: string) => page): Handler {
  return async (c, next) => {
    const name = unescape(c.req.path.slice(mount.length)).replace(/\/$/, '/index.html');
    const path = join(folder, normalize(`/${name}`));
    const found = await stat(path).catch(() => undefined);
    if (!found?.isFile()) {
      return next();
    }
    // HTML pages differ from server to server, so neither this process nor a browser may cache them.
    const isPage = path.endsWith('.html');
    const type = types[extname(path)] ?? 'application/octet-stream';
    const encoding = packed.test(type) && Object.keys(encodings).find(kind => c.req.header('Accept-Encoding')?.includes(kind));
    const version = `"${found.mtimeMs}-${encoding || 'plain'}"`;
    const headers: Record<string, string> = {
      'Content-Type': type,
      'Cache-Control': hashedName.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
      Vary: 'Accept-Encoding',
      ...(!isPage && { ETag: version }),
    };
    if (!isPage && c.req.header('If-None-Match') === version) {
      return c.body(null, 304, headers);
    }
    const key = path + version;
    const body = cache.get(key) ?? load(path, encoding || undefined);
    if (!isPage) {
      cache.set(key, body);
    }
    return c.body(new Uint8Array(await body), 200, encoding ? { ...headers, 'Content-Encoding': encoding } : headers);
  };

  async function load(path: string, encoding?: string): Promise<Buffer> {
    const raw = await readFile(path);
    const body = path.endsWith('.html') ? Buffer.from(change(raw.toString())) : raw;
    return encoding ? encodings[encoding](body) : body;
  }
}
