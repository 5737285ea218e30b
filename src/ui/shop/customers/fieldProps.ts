import type { CustomerForm } from './customerForm.ts';

/** What every part of the form is given. */
export interface FieldProps {
  readonly form: CustomerForm;
  readonly fill: (answers: Partial<CustomerForm>) => void;
  readonly isWrong: (field: keyof CustomerForm) => boolean;
}
