// The till's page starts here. Language and services are made once and handed to all screens.

import '../kit/kit.css';
import { createRoot } from 'react-dom/client';
import type { Log } from '../../contracts/log.ts';
import { openShop, type ShopPage } from '../base/browser/openShop.ts';
import { readBuildSettings } from '../base/buildSettings.ts';
import { createSyncStatusStore } from '../base/status/syncStatusStore.ts';
import { createLanguage } from '../locales/language.ts';
import { createLoaders } from '../locales/loaders.ts';
import { createTaxWord } from '../locales/taxWording.ts';
import { createTranslations } from '../locales/translate.ts';
import { AppProviders } from './AppProviders.tsx';
import { createPageIdle } from './browser/pageIdle.ts';
import { loadEarly } from './earlyLoads.ts';
import { EARLY_SCREENS } from './officeScreens.tsx';

const log: Log = (event, data) => console.warn(event, data ?? '');
const taxWord = createTaxWord();
const translations = createTranslations({ loaders: createLoaders(), taxMode: taxWord.getTaxMode });
const language = createLanguage({ translations, storage: localStorage });
const shop = openShop(window as ShopPage, {
  status: createSyncStatusStore(window),
  language: language.view,
  taxWord,
  build: readBuildSettings(import.meta.env.VERSION, import.meta.env.SELLER),
  log,
});

createRoot(document.getElementById('page')!).render(<AppProviders language={language} shop={shop} />);
void loadEarly(EARLY_SCREENS, createPageIdle(window));
