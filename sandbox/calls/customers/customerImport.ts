// Imports many customers from a shop's own file: the first call checks every row, the second one adds those that are valid.

import { recordsOf } from '../../../src/rules/values.ts';
import type { Cells, UploadedFile } from '../../http/uploadedFile.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type Business, type User, Way } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { createImportCheck, type ImportedCells } from '../../trade/importedCustomer.ts';
import { takeEntry } from '../../trade/ledger.ts';
import { numberOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { refuse, success } from '../replies.ts';
import { customerFieldsOf, EMPTY_CUSTOMER } from './customers.ts';

const MAX_ROWS = 1000;
const MAX_BYTES = 2 * 1024 * 1024;
const KNOWN_FILE = /\.(?:csv|xlsx)$/i;
const TITLES = Object.freeze({
  name: /name/i,
  phone: /phone|mobile/i,
  email: /mail/i,
  openingCredit: /credit|balance/i,
  notes: /note/i,
});
type Column = keyof typeof TITLES;
const COLUMNS = Object.keys(TITLES) as Column[];

const refusedFile = (reason: string): Reply => refuse('The file was not taken.', { reason });
const isFilled = (row: readonly string[]) => row.some((cell) => cell !== '');

/**
 * Finds the columns by their titles if the first row has any, else uses the order of the template. Titles in another language are
 * recognised by having no digits in the phone column.
 */
function customersIn(cells: Cells): ImportedCells[] {
  const first = cells.findIndex(isFilled);
  const titles = cells[first] ?? [];
  const named = COLUMNS.map((column) => titles.findIndex((title) => TITLES[column].test(title)));
  const isNamed = (named[0] ?? -1) >= 0 && (named[1] ?? -1) >= 0;
  const places = isNamed ? named : COLUMNS.map((_, at) => at);
  const isTitle = isNamed || !/\d/.test(titles[1] ?? '');
  return cells.flatMap((row, at) => {
    if (!isFilled(row) || (isTitle && at === first)) return [];
    const [name = '', phone = '', email = '', openingCredit = '', notes = ''] = places.map((place) => row[place] ?? '');
    return [{ rowNo: at + 1, name, phone, email, openingCredit, notes }];
  });
}

function readFile(file: UploadedFile | null | undefined): readonly ImportedCells[] | Reply {
  if (!file || file.bytes.length === 0) return refusedFile('noFile');
  if (!KNOWN_FILE.test(file.name)) return refusedFile('wrongFileType');
  if (file.bytes.length > MAX_BYTES) return refusedFile('tooLarge');
  if (!file.cells) return refusedFile('unreadable');
  const customers = customersIn(file.cells);
  if (customers.length === 0) return refusedFile('noRows');
  return customers.length > MAX_ROWS ? refusedFile('tooManyRows') : customers;
}

export function customerImportCalls(cloud: Cloud): Endpoint[] {
  const { customer: customers } = cloud.tables;
  const checkFor = (business: Business, user: User) => {
    const known = customers.all(business.businessId).map(({ fields }) => fields);
    const phones = new Set(known.map((one) => `${one.mobileNumberCountryCode} ${one.mobileNumber.replace(/\D/g, '')}`));
    const emails = new Set(known.map(({ email }) => email.toLowerCase()));
    return createImportCheck({
      decimals: decimalsOf(business),
      phoneCode: business.settings['GENERAL.COUNTRYPHONECODE'] ?? '',
      mayAddCredit: mayAny(cloud, user, ['ACCESS_CUSTOMER_LEDGER_CREATE']),
      isPhoneKnown: (phoneCode, mobileNumber) => phones.has(`${phoneCode} ${mobileNumber}`),
      isEmailKnown: (email) => emails.has(email.toLowerCase()),
    });
  };

  const add = ({ business, user, author, at }: Call, row: ReturnType<ReturnType<typeof checkFor>>) => {
    const { businessId } = business;
    const { name: displayName, phoneCode: mobileNumberCountryCode, mobileNumber, email, notes: note } = row;
    const fields = {
      ...EMPTY_CUSTOMER,
      ...customerFieldsOf({ displayName, mobileNumberCountryCode, mobileNumber, email, note }),
    };
    const customer = customers.add({ id: cloud.nextId('customer'), uuid: cloud.nextUuid(), businessId, fields }, author);
    if (!row.openingCredit) return;
    takeEntry(cloud, business, author, cloud.nextUuid(), {
      customerId: customer.id,
      type: Way.Out,
      amount: row.openingCredit,
      comment: 'Opening balance',
      paymentTypeId: null,
      paymentDate: null,
      userId: user.userId,
      madeAt: at,
      billId: null,
      settlements: [],
    });
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Customer/ImportPreview',
      needs: ['ACCESS_CUSTOMER_CREATE'],
      run({ business, user, file }) {
        const read = readFile(file);
        if ('body' in read) return read;
        return success({ data: { rows: read.map(checkFor(business, user)), decimals: decimalsOf(business) } });
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Customer/ImportSave',
      needs: ['ACCESS_CUSTOMER_CREATE'],
      run(call) {
        const rows = recordsOf(call.body.rows);
        if (rows.length === 0) return refusedFile('noRows');
        if (rows.length > MAX_ROWS) return refusedFile('tooManyRows');
        const check = checkFor(call.business, call.user);
        const checked = rows.map((row) =>
          check({
            rowNo: numberOf(row.rowNo),
            name: textOf(row.name),
            phone: textOf(row.phone),
            email: textOf(row.email),
            openingCredit: textOf(row.openingCredit),
            notes: textOf(row.notes),
          }),
        );
        const added = checked.filter(({ status }) => status === 'ok');
        for (const row of added) add(call, row);
        const count = (status: string) => checked.filter((row) => row.status === status).length;
        return success({
          data: {
            added: added.length,
            openingCreditAdded: added.filter(({ openingCredit }) => openingCredit).length,
            existsCount: count('exists'),
            errorCount: count('error'),
            rows: checked.map(({ rowNo, status, errorCode, message, dupOfRow }) => ({
              ...{ rowNo, errorCode, message, dupOfRow },
              status: status === 'ok' ? 'added' : status,
            })),
          },
        });
      },
    },
  ];
}
