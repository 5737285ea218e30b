import { expect, test } from 'vitest';
import { createTaxWord } from '../../locales/taxWording.ts';
import { createTranslations } from '../../locales/translate.ts';
import { publicText } from './publicText.ts';
import { windowsDownloadLabel } from './windowsDownloadLabel.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: createTaxWord().getTaxMode });

test('the key to the installer names its version when there is one', () => {
  const t: Parameters<typeof windowsDownloadLabel>[0] = (key: string, values?: object) =>
    translate('en', key, { ...values }, undefined);
  expect([windowsDownloadLabel(t, '2.1.0'), windowsDownloadLabel(t)]).toEqual([
    'Download for Windows (v2.1.0)',
    'Download for Windows',
  ]);
});

test('the head speaks Arabic, and English where it knows no better', () => {
  expect([publicText('ar', 'navDownload'), publicText('ar', 'logoText'), publicText('ta', 'navDownload')]).toEqual([
    'تنزيل',
    'POS',
    'Download',
  ]);
});
