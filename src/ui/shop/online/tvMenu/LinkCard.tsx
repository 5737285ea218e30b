import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutScheme } from '../storeLook/storeCode.ts';

export interface LinkCardProps {
  readonly tvUrl: string;
  readonly onCopied: () => void;
}

/** The address to type into the television. */
export function LinkCard({ tvUrl, onCopied }: LinkCardProps) {
  const { t } = useLanguage();
  const shown = withoutScheme(tvUrl);
  const copy = () => navigator.clipboard.writeText(tvUrl).then(onCopied, (error) => console.warn('tvMenu.notCopied', error));
  return (
    <Sheet title={t('tvMenu.linkTitle')}>
      <div className="link-line">
        <TextInput
          readOnly
          dir="ltr"
          aria-label={t('tvMenu.linkTitle')}
          value={shown}
          onChange={() => undefined}
          onFocus={({ target }) => target.select()}
        />
        <Button kind="outline" size="form" onClick={() => void copy()}>
          {t('tvMenu.copy')}
        </Button>
      </div>
      <ol>
        <li>{t('tvMenu.step1')}</li>
        <li>{t('tvMenu.step2')}</li>
        <li>{t('tvMenu.step3')}</li>
      </ol>
      <p className="hint">{t('tvMenu.perTv', { example: `\u2066${shown}?d=3&cats=…\u2069` })}</p>
    </Sheet>
  );
}
