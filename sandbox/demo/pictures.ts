// The shop's pictures are drawn here; no file is read.

import type { Reply } from '../calls/endpoint.ts';

export function pictureOf(_name: string): Reply | null {
  return null;
}
