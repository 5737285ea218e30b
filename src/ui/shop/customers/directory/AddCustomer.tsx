import { Plus } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface AddCustomerProps {
  readonly onAdd: () => void;
  /** There are no customers yet, so this is the button to press next. */
  readonly isNextStep?: boolean;
}

export function AddCustomer({ onAdd, isNextStep }: AddCustomerProps) {
  const { t } = useLanguage();
  return (
    <Button kind={isNextStep ? 'next' : 'raised'} size="form" onClick={onAdd}>
      <Plus />
      {t('customers.addCustomer')}
    </Button>
  );
}
