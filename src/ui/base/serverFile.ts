import { type JsonRecord, text } from '../../rules/values.ts';

/** A file from the server, for the user to save. */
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
    return false; // the caller reports that there is no file
  }
}

/** Reads the file from a reply; `usual` gives its type and name when the reply doesn't. Null when there is none or only a part. */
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
