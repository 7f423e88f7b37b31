import type { WorkOrderFile, WorkOrderReplyRecord } from '#api/workOrders';

/** Addresses of files by their kind. */
export interface Media {
  imgs: string[];
  audios: string[];
  videos: string[];
}

const kinds = [['jpg', 'imgs'], ['mp4', 'videos'], ['mp3', 'audios']] as const;

export interface Reply extends WorkOrderReplyRecord {
  media?: Media;
}

/** Without any the server may send an empty text. */
type Files = readonly (Partial<WorkOrderFile> | null)[] | '' | null | undefined;

export const urlsOf = (files: Files) => (files || []).flatMap(file => file?.url || []);

/** Sorts files by their kind. Unknown kinds are left out. */
export function mediaOf(files: Files): Media {
  const media: Media = { imgs: [], audios: [], videos: [] };
  for (const url of urlsOf(files)) {
    const kind = kinds.find(([ending]) => url.includes(ending));
    if (kind) {
      media[kind[1]].push(url);
    }
  }
  return media;
}

/** The first http(s) address in a piece of HTML. */
export const linkIn = (html: string | null | undefined) => /https?[^")]*(?=[")])/i.exec(html ?? '')?.[0].replaceAll('&amp;', '&');

/** The server puts files of all kinds into audio tags. This takes them out of the text and sorts them. */
export function readReply(reply: WorkOrderReplyRecord): Reply {
  const tags = reply.content?.match(/<audio[^>]*>/gi);
  if (!tags) {
    return reply;
  }
  const links = tags.map(tag => linkIn(/src=(["'])[^"']*["']/i.exec(tag)?.[0]));
  return { ...reply, content: reply.content.replace(/<audio[^>]*>/gi, ''), media: mediaOf(links.map(url => ({ url }))) };
}
