// Reports say GST, VAT or tax, depending on the names of the shop's taxes. The taxes are loaded once after each sign-in, by the first
// screen that needs the word, and again after they were changed here.

import type { Log } from '../../../contracts/log.ts';
import { isRecord } from '../../../rules/values.ts';
import { type TaxMode, type TaxWord, taxModeOfNames } from '../../locales/taxWording.ts';
import { type PageStore, readStoredJson } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import { type BusinessSettings, DEFAULT_PHONE_CODE } from './businessSettings.ts';

export interface TaxWordDeps {
  readonly store: Pick<PageStore, 'get'>;
  readonly session: PageStore;
  readonly settings: Pick<BusinessSettings, 'getCountryPhoneCode'>;
  readonly taxWord: TaxWord;
  readonly listTaxes: () => Promise<readonly { readonly name: string }[]>;
  readonly log: Log;
}

/** Finds the word and sets it for all texts. `anew`: load the taxes again, because they were changed. */
export type LoadTaxWord = (anew?: boolean) => Promise<TaxMode>;

const CACHE = 'pos_report_tax_word';
const MODES: readonly unknown[] = ['GST', 'VAT', 'Tax'] satisfies TaxMode[];
const isTaxMode = (word: unknown): word is TaxMode => MODES.includes(word);

export function createTaxWordLoader({ store, session, settings, taxWord, listTaxes, log }: TaxWordDeps): LoadTaxWord {
  let loading: { readonly token: string | null; readonly word: Promise<TaxMode> } | null = null;
  const currentToken = () => store.get(StorageKey.AUTH_TOKEN);
  const isIndia = () => settings.getCountryPhoneCode() === DEFAULT_PHONE_CODE;

  async function load(token: string | null): Promise<TaxMode> {
    let word: TaxMode = isIndia() ? 'GST' : 'Tax';
    try {
      const names = (await listTaxes()).map(({ name }) => name);
      word = taxModeOfNames(names, isIndia());
      session.set(CACHE, JSON.stringify({ token, word }));
    } catch (error) {
      log('taxWord.notLoaded', { error: String(error) });
    }
    if (token === currentToken()) taxWord.setTaxMode(word);
    return word;
  }

  return async (anew = false) => {
    const token = currentToken();
    const cached = anew ? null : readStoredJson(session, CACHE);
    if (isRecord(cached) && cached.token === token && isTaxMode(cached.word)) {
      taxWord.setTaxMode(cached.word);
      return cached.word;
    }
    if (anew || loading?.token !== token) loading = { token, word: load(token) };
    const current = loading;
    const word = await current.word;
    if (loading === current) loading = null;
    return word;
  };
}
