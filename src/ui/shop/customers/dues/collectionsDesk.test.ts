import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { createCollectionsDesk } from './collectionsDesk.ts';

const english = (key: string, values = {}) => [key.split('.').at(-1), ...Object.values(values)].join(' ');

test('the customers to call today are exported as a CSV file with a total', async () => {
  const files: ServerFile[] = [];
  const { shop, time } = openPageShop({ answer: () => accepted({ data: customers }) });
  const [today, yesterday] = [0, 1].map((days) => shop.dates.toDateKey(new Date(shop.clock.now() - days * 86_400_000)));
  const customers = [
    {
      displayName: 'Nila "N"',
      mobileNumber: '98',
      mobileNumberCountryCode: '91',
      totalBalance: -250.5,
      nextCollectionDate: yesterday,
    },
    { displayName: 'ஆஷா', totalBalance: -10, nextCollectionDate: today },
    { displayName: 'Paid', totalBalance: 5, nextCollectionDate: today },
  ];
  const desk = createCollectionsDesk({ ...shop, saveFile: (file) => files.push(file) });
  desk.open?.();
  await time.advance(1000);
  desk.exportAll(english as Parameters<typeof desk.exportAll>[0]);
  const [file] = files;
  expect(file?.name).toBe(`Collections-Due-${today}.csv`);
  const lines = Buffer.from(file?.content ?? '', 'base64')
    .toString()
    .split('\n');
  expect(lines).toHaveLength(4);
  expect(lines[0]?.startsWith('\uFEFF"customer"')).toBe(true);
  expect(lines[1]).toBe(`"Nila ""N""","'+91 98","${shop.dates.formatDateText(yesterday)}","1","250.50","overdueOneDay"`);
  expect(lines[2]).toContain('"ஆஷா","",');
  expect(lines[3]).toBe('"","","","","260.50","grandTotal"');
  expect(desk.view().exported).toEqual({ count: 2 });
});
