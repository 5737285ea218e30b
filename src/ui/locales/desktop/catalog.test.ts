import { expect, test } from 'vitest';
import { RouterText, RouterTextKey, UnknownWriteText, UnknownWriteTextKey } from '../../../rules/routes/routerTexts.ts';
import { UploadText } from '../../../rules/shop/billing/uploadStatus.ts';
import { syncProblemsStrings } from '../syncProblems/catalog.ts';
import { desktopStrings } from './catalog.ts';
import type { DesktopTexts } from './english.ts';
import { english } from './english.ts';

const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort();
const shape = (texts: DesktopTexts) =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text.trim() === '' ? null : placeholders(text)]));

test.each(Object.entries(desktopStrings))('%s has every text, with its placeholders', (_language, texts) => {
  expect(shape(texts)).toEqual(shape(english));
});

test('in Arabic texts, amounts and dates are wrapped in direction marks', () => {
  const bare = Object.values(desktopStrings.ar ?? {}).filter((text) =>
    /(?<!\u2068)\{(?:amount|date)\}|\{(?:amount|date)\}(?!\u2069)/.test(text),
  );
  expect(bare).toEqual([]);
});

test('the English texts equal those of the data worker, by which a page finds their translation', () => {
  const texts: Readonly<Record<string, string>> = english;
  const ofKeys = (keys: Readonly<Record<string, string>>) =>
    Object.fromEntries(Object.entries(keys).map(([name, key]) => [name, texts[key]]));
  expect(ofKeys(RouterTextKey)).toEqual(RouterText);
  expect(ofKeys(UnknownWriteTextKey)).toEqual(UnknownWriteText);
  expect([
    english['desktop.chipNotUploadedYet'],
    english['desktop.chipNotUploaded'],
    `${english['desktop.chipRejected']}: `,
  ]).toEqual([UploadText.NotUploadedYet, UploadText.NotUploaded, UploadText.RejectedPrefix]);
});

test.each(Object.entries(desktopStrings))('%s says the same on the banner and on the Sync problems page', (language, texts) => {
  const page = syncProblemsStrings[language];
  const banner = {
    title: texts['desktop.syncProblems'],
    allUploaded: texts['desktop.allUploaded'],
    chipNotUploaded: texts['desktop.chipNotUploaded'],
    chipWaiting: texts['desktop.chipNotUploadedYet'],
    frozen: texts['desktop.signInToUpload'].replace('{count}', '{n}'),
    frozenOne: texts['desktop.signInToUploadOne'],
    waiting: texts['desktop.waitingToUpload'].replace('{count}', '{n}'),
    waitingOne: texts['desktop.waitingToUploadOne'],
  };
  expect(page).toMatchObject(banner);
  // The banner goes on with where to look, by the name that the page bears.
  expect(texts['desktop.notUploaded'].replace('{count}', '{n}')).toContain(`${page?.alarm} · `);
  expect(texts['desktop.notUploadedOne']).toContain(`${page?.alarmOne} · `);
  expect(texts['desktop.notUploadedOne']).toContain(page?.title);
});
