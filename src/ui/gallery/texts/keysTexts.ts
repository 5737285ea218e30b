import type { Samples } from '../samples.ts';

interface KeysTexts extends Readonly<Record<string, string>> {
  readonly save: string;
}

export const keysTexts: Samples<KeysTexts> = {
  en: { save: 'Save' },
  hi: { save: 'सेव करें' },
  ar: { save: 'حفظ' },
};
