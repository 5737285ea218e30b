import { Fragment } from 'react';
import { KeyHint } from '../../../kit/buttons/KeyHint.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

const GROUPS = [
  {
    title: 'billing.scBilling',
    keys: [
      ['F3', 'billing.scOpenSidebar'],
      ['F2', 'billing.scSearchProducts'],
      ['F4', 'billing.scSelectCustomer'],
      ['F7', 'billing.scGoPayment'],
      ['F8', 'billing.scHoldCart'],
      ['F9', 'billing.scOpenSaved'],
      ['F10', 'billing.clearCart'],
      ['Delete', 'billing.scRemoveItem'],
      ['+ / -', 'billing.scChangeQty'],
      ['Esc', 'billing.scCloseModal'],
    ],
  },
  {
    title: 'billing.scPayment',
    keys: [
      ['F1-F8', 'billing.scSelectPayment'],
      ['0-9 / .', 'billing.scEnterAmount'],
      ['Backspace', 'billing.scDeleteDigit'],
      ['Clear', 'billing.scClearAmount'],
      ['Enter', 'billing.scValidatePayment'],
      ['Esc', 'billing.scCancelBack'],
    ],
  },
  { title: 'billing.scSuccess', keys: [['Enter', 'billing.scStartNewOrder']] },
] as const;

export function ShortcutsDialog({ onClose }: { readonly onClose: () => void }) {
  const { t } = useLanguage();
  return (
    <Dialog open width="wide" className="shortcuts" title={t('billing.keyboardShortcuts')} onClose={onClose}>
      {GROUPS.map(({ title, keys }) => (
        <section key={title}>
          <h3>{t(title)}</h3>
          <dl>
            {keys.map(([caps, does]) => (
              <div key={caps}>
                <dt>
                  <Caps caps={caps} />
                </dt>
                <dd>{t(does)}</dd>
              </div>
            ))}
          </dl>
        </section>
      ))}
    </Dialog>
  );
}

/** "+ / -" are two keys. */
function Caps({ caps }: { readonly caps: string }) {
  return caps.split(' / ').map((cap, at) => (
    <Fragment key={cap}>
      {at > 0 && ' / '}
      <KeyHint keys={cap} />
    </Fragment>
  ));
}
