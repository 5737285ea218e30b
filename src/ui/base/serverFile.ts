import { type JsonRecord, text } from '../../rules/values.ts';

/** A file that the server made, for somebody to keep. */
export interface ServerFile {
  /** In base64. */
  readonly content: string;
  readonly type: string;
  readonly name: string;
}

const NOT_IN_NAMES = /[\\/:*?"<>|]+/g;

function isWhole(content: string): boolean {
  try {
    atob(content);
    return true;
  } catch {
    return false; // whoever asked for the file says that there is none
  }
}

/** Out of the reply that brought it, `usual` where it does not say; null when there is none in it, or only a piece of one. */
export function serverFileIn(reply: JsonRecord, usual: Omit<ServerFile, 'content'>): ServerFile | null {
  const content = text(reply.content);
  if (content === null || !isWhole(content)) return null;
  return {
    content,
    type: text(reply.mimeType) ?? text(reply.contentType) ?? usual.type,
    name: (text(reply.fileName) ?? usual.name).replace(NOT_IN_NAMES, '-'),
  };
}

export const pdfFileFromBase64 = (reply: JsonRecord, usualName: string): ServerFile | null =>
  serverFileIn(reply, { type: 'application/pdf', name: usualName || 'document.pdf' });
