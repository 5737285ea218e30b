import { expect, test } from 'vitest';
import { receiptBusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { canReadAloud, greetingDue, micErrorKey, paymentWordForCountry, pickVoice, speechPieces } from './speech.ts';
import { answerSpeechLocale, pickVoiceLanguage, scriptLanguageOf, speechLocale, stateLanguageOf } from './voiceLanguage.ts';

test.each([
  [{ businessTaxNumber: '33ABCDE1234F1Z5', businessAddress: 'New Delhi' }, 'ta'],
  [{ businessTaxNumber: '07abcde1234f1z5' }, 'hi'],
  [{ businessTaxNumber: '29ABCDE1234F1Z5', businessAddress: 'Hyderabad, Telangana-500001' }, 'te'],
  [{ businessTaxNumber: '33', businessAddress: '12, New Delhi-110001' }, 'hi'],
  [{ businessAddress: 'Delhiwala Street, Bengaluru' }, null],
])('the shop %j is in a state that speaks %s', (business, lang) => {
  expect(stateLanguageOf(receiptBusinessHeader(business))).toBe(lang);
});

test.each([
  [{ picked: 'hi-IN', appLang: 'ta' }, 'hi', 'picked'],
  [{ picked: 'kn', appLang: 'ta', stateLang: 'te' }, 'ta', 'app'],
  [{ appLang: 'en', stateLang: 'te' }, 'te', 'state'],
  [{ appLang: 'en', browserLangs: ['fr-FR', 'hi-IN'] }, 'hi', 'browser'],
  [{ appLang: 'fr' }, 'en', 'default'],
])('the microphone, given %j, listens in %s', (wishes, lang, source) => {
  expect(pickVoiceLanguage(wishes)).toEqual({ lang, source });
});

test('each language has its locale for speech, and the script of a text tells its language', () => {
  expect([speechLocale('kn'), answerSpeechLocale('kn'), answerSpeechLocale('ar-AE')]).toEqual(['en-IN', 'kn-IN', 'ar']);
  expect(['விற்பனை சோம', 'sales', 'बिक्री Sales'].map(scriptLanguageOf)).toEqual(['ta', null, 'hi']);
});

test('a voice of the country and of this computer is preferred', () => {
  const voice = (lang: string, localService = false) => ({ lang, localService });
  const voices = [voice('en-US', true), voice('en_IN'), voice('en-IN', true), voice('hi-IN')];
  expect([pickVoice(voices, 'en'), pickVoice(voices, 'hi'), pickVoice(voices, 'ta')]).toEqual([voices[2], voices[3], null]);
  expect([canReadAloud(true, [], 'ta'), canReadAloud(true, voices, 'ta'), canReadAloud(false, [], 'en')]).toEqual([
    true,
    false,
    false,
  ]);
});

test('a long answer is read aloud in pieces that end with a sentence', () => {
  const sentence = 'You sold tea and milk for 1,200.50 rupees on the whole day.';
  const pieces = speechPieces(Array(7).fill(sentence).join(' '));
  expect(pieces).toEqual([`${sentence} ${sentence}`, `${sentence} ${sentence}`, `${sentence} ${sentence}`, sentence]);
  expect(speechPieces('a'.repeat(100), 10).map(({ length }) => length)).toEqual([40, 40, 20]);
  expect(speechPieces('  ')).toEqual([]);
});

test('microphone errors have their texts, a greeting is due after five minutes, and UPI is called QR abroad', () => {
  expect(['aborted', 'network', 'audio-capture', 'whatever'].map(micErrorKey)).toEqual([
    null,
    'assistant.offline',
    'assistant.micBlocked',
    'assistant.micNoSpeech',
  ]);
  expect([greetingDue(3, 1_000, 301_000), greetingDue(3, 1_000, 300_999), greetingDue(0, 1_000, 1_001)]).toEqual([
    true,
    false,
    true,
  ]);
  expect([paymentWordForCountry('UPI in UPIX', false), paymentWordForCountry('UPI', true)]).toEqual(['QR in UPIX', 'UPI']);
});
