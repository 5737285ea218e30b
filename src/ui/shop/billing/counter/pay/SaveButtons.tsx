import { Button } from '../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import type { CounterPay } from './useCounterPay.tsx';
import './pay.css';

/** At the foot of the right panel. */
export function SaveButtons({ pay: { isSaving, save } }: { readonly pay: CounterPay }) {
  const { t } = useLanguage();
  const { items } = useCart();
  const state = { disabled: items.length === 0, busy: isSaving };
  return (
    <div className="counterSave">
      <Button kind="next" size="big" shortcut="F6" {...state} onClick={() => save(true)}>
        {t('counter.saveAndPrint')}
      </Button>
      <Button shortcut="F7" {...state} onClick={() => save(false)}>
        {t('counter.saveBill')}
      </Button>
    </div>
  );
}
