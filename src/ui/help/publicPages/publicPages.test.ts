import { expect, test } from 'vitest';
import { createTaxWord } from '../../locales/taxWording.ts';
import { createTranslations } from '../../locales/translate.ts';
import { publicText } from './publicText.ts';
import { windowsDownloadLabel } from './windowsDownloadLabel.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: createTaxWord().getTaxMode });

test('the download button names the version of the installer when it is known', () => {
  const t: Parameters<typeof windowsDownloadLabel>[0] = (key: string, values?: object) =>
    translate('en', key, { ...values }, undefined);
  expect([windowsDownloadLabel(t, '2.1.0'), windowsDownloadLabel(t)]).toEqual([
    'Download for Windows (v2.1.0)',
    'Download for Windows',
  ]);
});

test('the header of the public pages is translated, with English where a text is missing', () => {
  expect([publicText('ar', 'navDownload'), publicText('ar', 'logoText'), publicText('ta', 'navDownload')]).toEqual([
    'تنزيل',
    'POS',
    'Download',
  ]);
});
