import {
  INVOICE_PREFIX_MAX_LENGTH,
  invoicePrefixExample,
  isValidInvoicePrefix,
  nextInvoiceNumberPreview,
} from '../../../rules/shop/receipts/invoiceNumbering.ts';
import { useLateProblem } from '../../base/outcome/useLateProblem.tsx';
import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { createPrefixDesk } from './prefixDesk.ts';

export function PrefixCard({ mayEdit }: { readonly mayEdit: boolean }) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const [desk, { typed, saved, nextSequence, isSaving, problem }] = useDesk(() => createPrefixDesk(shop));
  useOutcomeToast(desk);
  useLateProblem(desk, ({ problem: late }) => (late ? say(late) : ''));
  const next = nextInvoiceNumberPreview(typed, nextSequence);
  const isValid = isValidInvoicePrefix(typed);
  const wrong = isValid ? problem : 'settings.receiptIdPrefixInvalid';
  const isUnsaved = typed.trim() !== saved;
  return (
    <Sheet title={t('settingsScreens.cardReceiptPrefix')}>
      <form
        className="prefix"
        onSubmit={(event) => {
          event.preventDefault();
          void desk.save();
        }}
      >
        <p>{t('settings.receiptIdPrefixHelp')}</p>
        <div className="typed">
          <TextInput
            aria-label={t('settings.receiptIdPrefix')}
            aria-invalid={!isValid}
            className={isValid ? undefined : 'error'}
            dir="ltr"
            maxLength={INVOICE_PREFIX_MAX_LENGTH}
            placeholder={t('settings.receiptIdPrefixPlaceholder')}
            value={typed}
            onChange={desk.type}
            readOnly={!mayEdit}
          />
          {mayEdit && (
            <Button
              type="submit"
              kind={isUnsaved ? 'next' : 'raised'}
              size="form"
              disabled={!isUnsaved && !isSaving}
              busy={isSaving}
              busyText={t('settings.saving')}
            >
              {t('settingsScreens.savePrefix')}
            </Button>
          )}
        </div>
        {wrong ? (
          <ErrorAlert>{say(wrong)}</ErrorAlert>
        ) : (
          <p className="comes">
            {next === null
              ? t('settings.receiptIdPrefixExample', { example: invoicePrefixExample(typed) })
              : t('settings.receiptIdPrefixNext', { number: next })}
          </p>
        )}
        <small>{t('settings.receiptIdPrefixNote')}</small>
      </form>
    </Sheet>
  );
}
