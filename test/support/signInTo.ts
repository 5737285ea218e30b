// Signs a demo user in to the sandbox cloud over the till's own transport.

import { type Session, SessionState } from '../../src/contracts/session.ts';
import type { Transport } from '../../src/contracts/transport.ts';
import { profileOf, signInFromReply } from '../../src/core/session/authReplies.ts';

const PASSWORDS: Readonly<Record<string, string>> = {
  'asha@banyan.example': 'Asha-2468',
  'ravi@banyan.example': 'Ravi-2468',
  'meena@banyan.example': 'Meena-2468',
};
const DEVICE = 'till-1';

/** `keepToken` is called before the first request that needs it. */
export async function signInTo(
  transport: Transport,
  keepToken: (token: string) => void,
  email = 'asha@banyan.example',
): Promise<Session> {
  const body = { email, password: PASSWORDS[email], channelDeviceId: DEVICE, fcmToken: '' };
  const { raw } = await transport.send({ method: 'POST', path: '/v1/account/logonE', body, purpose: 'online' });
  const info = signInFromReply('logon', body, raw);
  if (info?.businessId == null) throw new Error(`${email} can't sign in: ${JSON.stringify(raw)}`);
  keepToken(info.token);
  const profile = await transport.send({ method: 'GET', path: '/v1/Manage/Profile', purpose: 'online' });
  const user = profileOf(profile.raw);
  return {
    userId: user?.userId ?? 0,
    businessId: info.businessId,
    orgKey: info.token.split('|')[0] ?? '',
    channelDeviceId: DEVICE,
    permissions: info.permissions,
    roleId: user?.roleId ?? 0,
    state: SessionState.Active,
  };
}
