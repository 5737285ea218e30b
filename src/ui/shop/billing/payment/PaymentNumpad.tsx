import { Delete } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import type { KeypadKey } from '../../../kit/fields/typing/keypadText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export const TENDER_KEYPAD_KEYS: readonly KeypadKey[] = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '.', '0', 'back', 'clear'];

export function PaymentNumpad({ onKey }: { readonly onKey: (key: KeypadKey) => void }) {
  const { t } = useLanguage();
  return (
    <div className="pad" dir="ltr">
      {TENDER_KEYPAD_KEYS.map((key) => (
        <Button
          key={key}
          className={key === 'clear' ? 'mid clear' : 'mid'}
          aria-label={key === 'back' ? '⌫' : undefined}
          onClick={() => onKey(key)}
        >
          {key === 'back' ? <Delete /> : key === 'clear' ? t('payment.clear') : key}
        </Button>
      ))}
    </div>
  );
}
