import type { WorkOrderFile, WorkOrderReplyRecord } from '#api/workOrders';

/** Addresses of files, by what shows them. */
export interface Media {
  imgs: string[];
  audios: string[];
  videos: string[];
}

const kinds = [['jpg', 'imgs'], ['mp4', 'videos'], ['mp3', 'audios']] as const;

export interface Reply extends WorkOrderReplyRecord {
  media?: Media;
}

type Files = readonly (Partial<WorkOrderFile> | null)[] | null | undefined;

export const urlsOf = (files: Files) => (files ?? []).flatMap(file => file?.url || []);

/** Files of other kinds aren't shown. */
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

/** The first outside address in a piece of HTML, which spells "&" as "&amp;". */
export const linkIn = (html: string | null | undefined) => /https?[^")]*(?=[")])/i.exec(html ?? '')?.[0].replaceAll('&amp;', '&');

/** The server puts files of every kind into audio tags: they are taken out of the text. */
export function readReply(reply: WorkOrderReplyRecord): Reply {
  const tags = reply.content?.match(/<audio[^>]*>/gi);
  if (!tags) {
    return reply;
  }
  const links = tags.map(tag => linkIn(/src=(["'])[^"']*["']/i.exec(tag)?.[0]));
  return { ...reply, content: reply.content.replace(/<audio[^>]*>/gi, ''), media: mediaOf(links.map(url => ({ url }))) };
}
