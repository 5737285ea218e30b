// One-time codes that prove an e-mail address or a phone number: only somebody who has read the message knows the code.

import { randomInt, randomUUID } from 'node:crypto';
import type { Cloud, OneTimeCode } from '../../state/cloud.ts';

export interface OneTimeCodes {
  /** Returns the request id, which must be sent back together with the code. */
  send(to: string, more?: Pick<OneTimeCode, 'countryCode' | 'changeOf'>): string;
  /** Accepts each code once. Returns null when the code is wrong, has expired, or was sent for another purpose. */
  take(requestId: string, otp: string, changeOf?: OneTimeCode['changeOf']): OneTimeCode | null;
}

const LIFE_MS = 10 * 60_000;
const TRIES = 5;

export const WRONG_CODE = 'This code is not right or has run out. Please ask for a new one.';

export function createOneTimeCodes(cloud: Cloud, log: (line: string) => void): OneTimeCodes {
  return Object.freeze<OneTimeCodes>({
    send(to, more = {}) {
      const requestId = randomUUID();
      const otp = String(randomInt(10_000)).padStart(4, '0');
      cloud.codes.set(requestId, { ...more, to, otp, madeAt: cloud.clock.now(), triesLeft: TRIES });
      log(`one-time code for ${to}: ${otp}`);
      return requestId;
    },
    take(requestId, otp, changeOf) {
      const code = cloud.codes.get(requestId);
      if (!code || code.changeOf !== changeOf || code.triesLeft <= 0 || cloud.clock.now() > code.madeAt + LIFE_MS) return null;
      if (code.otp !== otp) {
        code.triesLeft -= 1;
        return null;
      }
      cloud.codes.delete(requestId);
      return code;
    },
  });
}
