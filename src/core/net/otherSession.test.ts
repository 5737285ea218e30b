import { expect, test } from 'vitest';
import { isOtherSession } from './otherSession.ts';

const session = { userId: 5, businessId: 1, orgKey: 'org', state: 'active' } as const;

test.each([
  ['the same one, read anew', session, { ...session }, false],
  ['nothing noted when it was sent', null, session, false],
  ['signed out since', session, null, true],
  ['another user', session, { ...session, userId: 6 }, true],
  ['another business', session, { ...session, businessId: 2 }, true],
  ['another organisation', session, { ...session, orgKey: 'other' }, true],
  ['ended by somebody else', session, { ...session, state: 'reauth' }, true],
] as const)('whether the session has changed since the request was sent: %s', (_case, sentFor, now, expected) => {
  expect(isOtherSession(sentFor, now)).toBe(expected);
});
