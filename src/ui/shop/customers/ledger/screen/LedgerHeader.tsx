import { ArrowLeft, Pencil, Trash2 } from 'lucide-react';
import { IconButton } from '../../../../kit/buttons/IconButton.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

export interface LedgerHeaderProps {
  readonly name: string;
  readonly mobile: string;
  readonly onBack: () => void;
  /** An action that is left out has no button. */
  readonly onEdit?: (() => void) | undefined;
  readonly onDelete?: (() => void) | undefined;
}

const takeFocus = (name: HTMLElement | null) => name?.focus(); // the chosen row has disappeared and taken the focus with it

/** The name and number of the customer whose account it is. */
export function LedgerHeader({ name, mobile, onBack, onEdit, onDelete }: LedgerHeaderProps) {
  const { t } = useLanguage();
  return (
    <header>
      <IconButton label={t('common.back')} onClick={onBack}>
        <ArrowLeft />
      </IconButton>
      <div className="grow">
        <b dir="auto" tabIndex={-1} ref={takeFocus}>
          {name}
        </b>
        {mobile !== '' && <small className="num">{mobile}</small>}
      </div>
      {onEdit && (
        <IconButton label={t('customers.editCustomer')} onClick={onEdit}>
          <Pencil />
        </IconButton>
      )}
      {onDelete && (
        <IconButton danger label={t('customers.deleteCustomer')} onClick={onDelete}>
          <Trash2 />
        </IconButton>
      )}
    </header>
  );
}
