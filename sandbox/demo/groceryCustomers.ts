// The grocery's customers. Most are ordinary; some are difficult cases for a till: credit, limits, dates, foreign phone numbers
// and none at all.

import type { Customer } from '../state/records.ts';

export const PLAIN_CUSTOMER: Customer = {
  displayName: '',
  mobileNumberCountryCode: '91',
  mobileNumber: '',
  email: '',
  address: '',
  gender: 0,
  dob: null,
  nextCollectionDate: null,
  enableCreditLimit: true,
  creditLimit: 2000,
  vatNumber: '',
  note: '',
  whatsappOptOut: false,
  openingPoints: 0,
};

const Gender = Object.freeze({ Male: 1, Female: 2 });

/** `today` is the shop's business day; `dayBefore` returns the day that many days earlier. */
export function groceryCustomers(today: string, dayBefore: (days: number) => string): Readonly<Record<string, Customer>> {
  let number = 0;
  const customer = (displayName: string, more: Partial<Customer> = {}): Customer => {
    number += 1;
    return { ...PLAIN_CUSTOMER, displayName, mobileNumber: `90000${String(10_000 + number)}`, ...more };
  };
  const birthday = (year: number) => `${year}${today.slice(4)}`;

  return {
    // Buys for the kitchen every few days and settles each bill some weeks later.
    tiffinRoom: customer('Ganesh Tiffin Room', {
      vatNumber: '29AAACG0000A1Z5',
      email: 'kitchen@ganesh-tiffin.example',
      address: '3, 4th Cross, Jayanagar',
      creditLimit: 15_000,
      note: 'Deliver before 7 in the morning, back door.',
    }),
    // Pays half at once and the rest at the month's end.
    lakshmi: customer('Lakshmi Narayan', { gender: Gender.Female, address: '27, Temple Street', dob: '1971-08-14' }),
    advance: customer('Deepak Shetty', { gender: Gender.Male, note: 'Pays in advance for the festival boxes.' }),
    nearLimit: customer('Farida Khan', { gender: Gender.Female, creditLimit: 5000, email: 'farida@mail.example' }),
    noLimit: customer('Joseph D’Mello', { gender: Gender.Male, enableCreditLimit: false, creditLimit: 0 }),
    manyPoints: customer('Sunita Rao', { gender: Gender.Female, openingPoints: 450, dob: '1984-02-29' }),
    company: customer('Blue Lotus Yoga Studio', { vatNumber: '29AABCB1111B1ZP', email: 'accounts@blue-lotus.example' }),
    noMessages: customer('Harish Gowda', { gender: Gender.Male, whatsappOptOut: true }),
    dueToday: customer('Anjali Menon', { gender: Gender.Female, nextCollectionDate: today }),
    overdue: customer('Prakash Iyer', { gender: Gender.Male, nextCollectionDate: dayBefore(12) }),
    birthday: customer('Kavya Reddy', { gender: Gender.Female, dob: birthday(1992) }),
    noMobile: customer('Old Mr Pinto', { mobileNumberCountryCode: '', mobileNumber: '', gender: Gender.Male }),
    fromAbroad: customer('Claire Dubois', { mobileNumberCountryCode: '33', mobileNumber: '600000012', gender: Gender.Female }),
    neverCame: customer('Vikram Singh', { gender: Gender.Male, note: 'Asked for sugar-free biscuits.' }),
    priya: customer('Priya Nair', { gender: Gender.Female, dob: '1995-11-03' }),
    arjun: customer('Arjun Kulkarni', { gender: Gender.Male }),
    fatima: customer('Fatima Begum', { gender: Gender.Female, address: '8, Market Lane' }),
    ramesh: customer('Ramesh Babu', { gender: Gender.Male }),
    sneha: customer('Sneha Patil', { gender: Gender.Female, email: 'sneha@mail.example' }),
    thomas: customer('Thomas Kurian', { gender: Gender.Male, openingPoints: 35 }),
    geetha: customer('Geetha Krishnan', { gender: Gender.Female, address: '112, Lake View Road' }),
    imran: customer('Imran Sheikh', { gender: Gender.Male }),
    meera: customer('Meera Joshi', { gender: Gender.Female, dob: '1966-05-21', openingPoints: 120 }),
    suresh: customer('Suresh Hegde', { gender: Gender.Male }),
    latha: customer('Latha Murthy', { gender: Gender.Female, note: 'Brings her own bags.' }),
  };
}
