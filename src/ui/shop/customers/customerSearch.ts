// Finds a customer among ten thousand while his name is being typed: what is searched is written down once for a list, and a letter only
// reads it.

import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { digitsOf } from '../../../rules/values.ts';

export type CustomerSearch = (typed: string) => readonly Customer[];

/** In the chooser: a part of the name, the number or the e-mail address, spaces as typed; or the whole of the customer's own code. */
export function searchByAnything(customers: readonly Customer[]): CustomerSearch {
  const searched = customers.map((customer) => ({
    customer,
    text: [customer.displayName, customer.mobileNumber, customer.email].join('\n').toLowerCase(),
    code: customer.code.toLowerCase(),
  }));
  return (typed) => {
    if (typed.trim() === '') return customers;
    const sought = typed.toLowerCase();
    const code = sought.trim();
    return searched.filter((one) => one.text.includes(sought) || one.code === code).map(({ customer }) => customer);
  };
}

/** Where names and numbers alone are asked for: a text with a letter in it is a name. */
export function searchByNameOrNumber(customers: readonly Customer[]): CustomerSearch {
  const searched = customers.map((customer) => ({
    customer,
    name: customer.displayName.toLowerCase(),
    number: digitsOf(customer.mobileNumber),
  }));
  return (typed) => {
    const sought = typed.trim().toLowerCase();
    if (sought === '') return customers;
    const digits = /[a-z]/.test(sought) ? '' : digitsOf(sought);
    return searched
      .filter(({ name, number }) => name.includes(sought) || (digits !== '' && number.includes(digits)))
      .map(({ customer }) => customer);
  };
}
