import { text } from '../../../rules/values.ts';

/** Records of online orders and of older versions call it `name`. */
export const customerNameOf = (customer: { readonly displayName?: unknown; readonly name?: unknown }): string =>
  text(customer.displayName) ?? text(customer.name) ?? '';
