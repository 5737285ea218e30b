import { expect, test } from 'vitest';
import { HandoverReason, HandoverStep } from '../../../contracts/handover.ts';
import { HandoverText } from '../../../rules/session/handoverText.ts';
import { dictionary as tamil } from '../../locales/tamil/dictionary.ts';
import { createTranslations, type Translate } from '../../locales/translate.ts';
import { handoverWords } from './handoverWords.ts';

const { translate, loadLocale } = createTranslations({ loaders: { ta: async () => tamil }, taxMode: () => 'GST' });
const english = ((key: string, values, own) => translate('en', key, values, own)) as Translate;
const inTamil = ((key: string, values, own) => translate('ta', key, values, own)) as Translate;
const { SignOut, AccountSwitch, BusinessSwitch } = HandoverReason;
const { Choose, SignInAsOwner, UploadIncomplete } = HandoverStep;

test.each([
  [SignOut, Choose, 'Corner', HandoverText.signOutMessage('Corner')],
  [SignOut, Choose, null, HandoverText.signOutMessage(HandoverText.thisBusiness)],
  [AccountSwitch, Choose, null, HandoverText.switchMessage(HandoverText.anotherBusiness)],
  [AccountSwitch, SignInAsOwner, 'Corner', HandoverText.signInAs('Corner')],
  [AccountSwitch, UploadIncomplete, 'Corner', HandoverText.left],
  [BusinessSwitch, Choose, 'Corner', HandoverText.switchBlocked(3)],
])('the English texts equal those of the data worker: %s, %s', (reason, step, businessName, message) => {
  const counts = { bills: 2, cashEntries: 0, others: 1, refused: 0, total: 3 };
  const words = handoverWords(english, 'en', { reason, step, businessName, userName: 'Ravi', counts }, 0);
  expect(words.message).toBe(message);
  expect(words.lines.map(({ text }) => text)).toEqual([HandoverText.bills(2), HandoverText.others(1)]);
  expect(words.fix).toBe(HandoverText.fixInSync);
});

test('when the sign-in of the items’ owner has ended, another user is told to let the owner sign in', () => {
  const counts = { bills: 1, cashEntries: 0, others: 0, refused: 0, total: 1 };
  const endedFor = (reason: HandoverReason) =>
    handoverWords(english, 'en', { reason, step: Choose, businessName: 'Corner', counts }, 0).ended;
  expect([endedFor(AccountSwitch), endedFor(SignOut)]).toEqual([
    HandoverText.signInAs('Corner'),
    'Your sign-in ended. Sign in again.',
  ]);
});

test('a single item has a text of its own, and the window of Sync problems its translated name', async () => {
  await loadLocale('ta');
  const counts = { bills: 1, cashEntries: 0, others: 0, refused: 1, total: 1 };
  const blocked = { reason: BusinessSwitch, step: Choose, businessName: 'Corner', counts };
  expect(handoverWords(english, 'en', blocked, 0).message).toBe(HandoverText.switchBlocked(1));
  expect(handoverWords(inTamil, 'ta', blocked, 0).message).toContain('"சிங்க் பிரச்சினைகள்"');
  expect(handoverWords(inTamil, 'ta', null, 4).lines).toEqual([{ of: 'others', text: 'மற்ற பதிவுகள்: 4' }]);
});
