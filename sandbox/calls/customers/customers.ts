// Customers: written by tills, read by screens.

import type { CustomerRecord } from '../../../src/contracts/records.ts';
import { isUuid, type JsonRecord, numberOf } from '../../../src/rules/values.ts';
import { COUNTRIES } from '../../reference/countries.ts';
import { customerRow } from '../../rows/customerRows.ts';
import { pointRows } from '../../rows/pointRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Customer, Stored } from '../../state/records.ts';
import { balanceOf, figuresOfCustomers } from '../../trade/customers.ts';
import { flagOf, idOf, textOf, textOrNull } from '../../values.ts';
import { idReply } from '../counter/shifts.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';
import { badUuid, repeated } from '../uploads.ts';

export const EMPTY_CUSTOMER: Readonly<Customer> = Object.freeze({
  displayName: '',
  mobileNumberCountryCode: '',
  mobileNumber: '',
  email: '',
  address: '',
  gender: 0,
  dob: null,
  nextCollectionDate: null,
  enableCreditLimit: false,
  creditLimit: 0,
  vatNumber: '',
  note: '',
  whatsappOptOut: false,
  openingPoints: 0,
});

type Reader<T> = (value: unknown) => T;
const READERS: { readonly [K in keyof Omit<Customer, 'openingPoints'>]: Reader<Customer[K]> } = {
  displayName: textOf,
  mobileNumberCountryCode: (value) => textOf(value).replace(/^\+/, ''),
  mobileNumber: textOf,
  email: textOf,
  address: textOf,
  gender: numberOf,
  dob: textOrNull,
  nextCollectionDate: textOrNull,
  enableCreditLimit: flagOf,
  creditLimit: numberOf,
  vatNumber: textOf,
  note: textOf,
  whatsappOptOut: flagOf,
};

/** Returns only the fields that the body contains; missing ones stay unchanged. */
export function customerFieldsOf(body: JsonRecord): Partial<Customer> {
  return Object.fromEntries(
    Object.entries(READERS).flatMap(([name, read]) => (body[name] === undefined ? [] : [[name, read(body[name])]])),
  );
}

const VIEW = ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS'] as const;

const digitsOf = (text: string) => text.replace(/\D/g, '');

export function customerCalls(cloud: Cloud): Endpoint[] {
  const refusalOf = (businessId: number, customer: Customer, own?: Stored<'customer'>): Reply | null => {
    if (customer.displayName === '') return fieldRefusal('displayName', 'Please enter the customer name');
    const digits = digitsOf(customer.mobileNumber);
    if (digits === '') return null;
    if (!COUNTRIES.some(({ phoneCode }) => phoneCode === customer.mobileNumberCountryCode)) {
      return fieldRefusal('mobileNumberCountryCode', 'Please choose a valid country code');
    }
    const isTaken = cloud.tables.customer
      .all(businessId)
      .some(
        ({ id, fields }) =>
          id !== own?.id &&
          digitsOf(fields.mobileNumber) === digits &&
          fields.mobileNumberCountryCode === customer.mobileNumberCountryCode,
      );
    return isTaken ? refuse('A customer with this mobile number already exists.') : null;
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Customer/Create',
      entity: 'customer',
      run({ business: { businessId }, author, body }: Call<CustomerRecord>) {
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const { customer: customers } = cloud.tables;
        const id = customers.idOfUuid(businessId, uuid);
        if (id !== undefined) return repeated(cloud, () => idReply({ id }));
        const fields = { ...EMPTY_CUSTOMER, ...customerFieldsOf(body) };
        const refused = refusalOf(businessId, fields);
        if (refused) return refused;
        return idReply(customers.add({ id: cloud.nextId('customer'), uuid, businessId, fields }, author));
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Customer/Update',
      entity: 'customer',
      run({ business: { businessId }, author, body }: Call<CustomerRecord>) {
        const customer = cloud.tables.customer.byId(businessId, idOf(body.serverId));
        if (!customer) return notFound();
        const fields = customerFieldsOf(body);
        const refused = refusalOf(businessId, { ...customer.fields, ...fields }, customer);
        if (refused) return refused;
        cloud.tables.customer.change(customer, fields, author);
        return idReply(customer);
      },
    },
    {
      method: 'DELETE',
      pattern: '/v3/Customer/Delete',
      entity: 'customer',
      needs: ['ACCESS_CUSTOMER_DELETE'],
      run({ business: { businessId }, author, body }: Call<CustomerRecord>) {
        const customer = cloud.tables.customer.byId(businessId, idOf(body.serverId));
        if (!customer) return notFound();
        if (balanceOf(cloud, businessId, customer.id) !== 0) return refuse('This customer still has an open balance.');
        cloud.tables.customer.remove(customer, author);
        return idReply(customer);
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Customer/list',
      needs: [...VIEW, 'ACCESS_DASHBOARD_BACK_OFFICE'],
      run({ business: { businessId } }) {
        const figures = figuresOfCustomers(cloud, businessId);
        const customers = cloud.tables.customer.all(businessId);
        return success({ data: customers.map((customer) => customerRow(customer, figures(customer.id))) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Customer/Get/:id',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const customer = cloud.tables.customer.byId(businessId, idOf(params.id));
        if (!customer) return notFound();
        return success({ customer: customerRow(customer, figuresOfCustomers(cloud, businessId)(customer.id)) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Customer/LoyaltyHistory/:id',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const customer = cloud.tables.customer.byId(businessId, idOf(params.id));
        return customer ? success({ data: pointRows(cloud, customer) }) : notFound();
      },
    },
  ];
}
