// An answer that "the session has ended" belongs to the session that its request was sent for. After a business switch or a
// new sign-in it must not end the session that came after.

import type { Session } from '../../contracts/session.ts';

type SessionMark = Pick<Session, 'userId' | 'state'> & Partial<Pick<Session, 'businessId' | 'orgKey'>>;

/** True when the present session is not the one for which the request was sent. */
export function isOtherSession(sentFor: SessionMark | null | undefined, now: SessionMark | null | undefined): boolean {
  if (!sentFor || sentFor === now) return false;
  if (!now) return true;
  return (
    sentFor.userId !== now.userId ||
    (sentFor.businessId ?? null) !== (now.businessId ?? null) ||
    (sentFor.orgKey ?? null) !== (now.orgKey ?? null) ||
    sentFor.state !== now.state
  );
}
