import { DEFAULT_QR_DESIGN, type QrDesign } from '../../../../rules/shop/online/store/qrDesign.ts';
import type { SharedStore } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import type { LanguageCode } from '../../../locales/languages.ts';
import type { Translate } from '../../../locales/translate.ts';
import { initialsOf } from '../storeLook/initials.ts';
import { withoutScheme } from '../storeLook/storeCode.ts';

export interface PosterWords {
  readonly lang: LanguageCode;
  readonly initials: string;
  readonly name: string;
  readonly cta: string;
  readonly link: string;
  readonly foot: string;
}

/** The shop's own call to action is shown as it was typed, the usual one in the language of the customers. */
export function posterWords(
  { name, storeUrl }: SharedStore,
  { cta }: Pick<QrDesign, 'cta'>,
  lang: LanguageCode,
  t: Translate,
): PosterWords {
  const own = cta.trim();
  return {
    lang,
    initials: initialsOf(name),
    name,
    cta: own === '' || own === DEFAULT_QR_DESIGN.cta ? t('share.ctaDefault') : own,
    link: withoutScheme(storeUrl),
    foot: t('share.posterFoot'),
  };
}
