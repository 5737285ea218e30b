// The file that a shop fills in. Spreadsheet programs misread its letters unless it begins with a byte order mark.

export const CUSTOMER_TEMPLATE_FILE = 'customer-template.csv';

/** No cell may contain a comma, a quote or a line break. */
export const CUSTOMER_TEMPLATE_ROWS: readonly (readonly string[])[] = Object.freeze([
  ['Name', 'Phone (with country code)', 'Email', 'Opening credit', 'Notes'],
  ['Asha Verma', '+91 98765 43210', 'asha@example.com', '250.00', 'Pays on Saturdays'],
  ['Omar Haddad', '+971 50 123 4567', '', '0', ''],
]);

const MARK = '\ufeff';

export const customerTemplateCsv = (): string => MARK + CUSTOMER_TEMPLATE_ROWS.map((cells) => `${cells.join(',')}\r\n`).join('');

export const customerTemplateUrl = (): string => `data:text/csv;charset=utf-8,${encodeURIComponent(customerTemplateCsv())}`;
