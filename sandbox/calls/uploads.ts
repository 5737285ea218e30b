// The answer to a repeated upload. A till repeats an upload until it gets an answer, so after a lost answer the same uuid arrives
// again: it never creates a second record, even if the body has changed.

import type { Cloud } from '../state/cloud.ts';
import type { Reply } from './endpoint.ts';
import { fieldRefusal, refuse } from './replies.ts';

export const ALREADY_THERE = 'uuid already exists';
export const badUuid = (): Reply => fieldRefusal('uuid', 'Please enter a valid uuid');

export function repeated(cloud: Cloud, stored: () => Reply, text = ALREADY_THERE): Reply {
  return cloud.modes.repeat === 'stored' ? stored() : refuse(text);
}
