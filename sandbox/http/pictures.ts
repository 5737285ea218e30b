// Serves the pictures under /images/: uploaded ones, and the demo shop's drawings.

import type { Reply } from '../calls/endpoint.ts';
import { drawingOf } from '../demo/pictures/drawingOf.ts';
import type { Cloud } from '../state/cloud.ts';

const TYPES: Readonly<Record<string, string>> = Object.freeze({
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  gif: 'image/gif',
});

export function pictureReply(cloud: Cloud, name: string): Reply | null {
  const dot = name.lastIndexOf('.');
  const sent = cloud.pictures.get(name);
  if (sent !== undefined) {
    const type = TYPES[name.slice(dot + 1).toLowerCase()] ?? 'image/png';
    return { headers: { 'Content-Type': type }, body: Buffer.from(sent, 'base64') };
  }
  const drawing = name.endsWith('.svg') ? drawingOf(name.slice(0, dot)) : null;
  return drawing === null ? null : { headers: { 'Content-Type': 'image/svg+xml' }, body: Buffer.from(drawing) };
}
