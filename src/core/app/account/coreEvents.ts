// The events that an open account sends to the main process.

import { type Session, SessionState } from '../../../contracts/session.ts';

export const CoreEvent = Object.freeze({
  Sync: 'sync',
  SessionLost: 'sessionLost',
  Connectivity: 'connectivity',
  Log: 'log',
  Pull: 'pull',
  CatalogChanged: 'catalogChanged',
  Disk: 'disk',
  Notice: 'notice',
});
export type CoreEvent = (typeof CoreEvent)[keyof typeof CoreEvent];

export type EmitCoreEvent = (type: CoreEvent, payload: unknown) => void;

/** How the server ended the held session; null while it is active, and without one. */
export function sessionEndedOf(session: Pick<Session, 'state'> | null): 'reauth' | 'terminated' | null {
  const state = session?.state;
  return state === SessionState.Reauth || state === SessionState.Terminated ? state : null;
}
