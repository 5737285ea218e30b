// Finds a customer among ten thousand while his name is being typed: the text to search is prepared once for a list, not for each letter.

import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { digitsOf } from '../../../rules/values.ts';

export type CustomerSearch = (typed: string) => readonly Customer[];

/** For the customer picker: finds a part of the name, phone number or e-mail address, spaces as typed, or the whole code of a customer. */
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

/** For fields that take only names and numbers: a text with a letter in it is searched as a name. */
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
