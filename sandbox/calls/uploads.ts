// The answer to an upload that has been here before. The till sends until it is answered, so a second send of one
// uuid is the normal end of a lost answer: it never makes a second record, whatever its body says now.

import type { Cloud } from '../state/cloud.ts';
import type { Reply } from './endpoint.ts';
import { fieldRefusal, refuse } from './replies.ts';

export const ALREADY_THERE = 'uuid already exists';
export const badUuid = (): Reply => fieldRefusal('uuid', 'Please enter a valid uuid');

export function repeated(cloud: Cloud, stored: () => Reply, text = ALREADY_THERE): Reply {
  return cloud.modes.repeat === 'stored' ? stored() : refuse(text);
}
