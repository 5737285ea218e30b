import type { CustomerForm } from './customerForm.ts';

/** The props of every part of the form. */
export interface FieldProps {
  readonly form: CustomerForm;
  readonly fill: (answers: Partial<CustomerForm>) => void;
  readonly isWrong: (field: keyof CustomerForm) => boolean;
}
