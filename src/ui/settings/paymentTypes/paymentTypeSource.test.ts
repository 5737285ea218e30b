import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import { readPaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { createFormDesk } from '../../frame/lists/desk/formDesk.ts';
import { paymentTypeForm, paymentTypeList } from './paymentTypeSource.ts';

test('the list of payment types leaves out points, and only a switched-off type is inactive', async () => {
  const data = [
    { paymentTypeId: 2, name: 'Cash', isDefault: true, createdDate: '2026-01-02 03:04:05' },
    {
      paymentTypeId: 7,
      name: 'Meal card',
      status: false,
      createdDate: '2026-01-02 03:04:05',
      modifiedDate: '2026-02-03 04:05:06',
    },
    { paymentTypeId: 100, name: 'Points', status: true },
  ];
  const { shop } = openPageShop({ answer: () => accepted({ data }) });
  expect(await paymentTypeList(shop).read()).toMatchObject([
    { name: 'Cash', isActive: true, changedDate: '2026-01-02 03:04:05' },
    { name: 'Meal card', isActive: false, changedDate: '2026-02-03 04:05:06' },
  ]);
});

test('a refused name stays marked until it is changed, and only the payment type’s own fields are sent', async () => {
  const errorList = [{ field: 'name', errors: ['too odd', 'taken'] }];
  let answer: RouterReply = { ok: false, error: { ...makeApiErrorShape('no', 'VALIDATION_ERROR'), errorList } };
  const { shop, sent } = openPageShop({ answer: ({ method }) => (method === 'GET' ? accepted() : answer) });
  const desk = createFormDesk(
    paymentTypeForm(shop),
    readPaymentType({ paymentTypeId: 7, name: 'Meal card', status: false }),
    shop.log,
  );
  const refused = { reasons: [{ words: 'too odd, taken' }], wrong: ['name'] };
  desk.fill({ name: ' Voucher ' });
  await desk.save();
  expect(desk.view()).toMatchObject(refused);
  desk.fill({ status: true });
  expect(desk.view()).toMatchObject(refused);
  desk.fill({ name: 'Voucher ' });
  expect(desk.view()).toMatchObject({ reasons: [], wrong: [] });
  answer = accepted();
  await desk.save();
  expect(sent.at(-1)?.data).toEqual({ paymentTypeId: 7, name: 'Voucher', status: true });

  desk.fill({ name: ' ' });
  expect(await desk.save()).toBeNull();
  expect(desk.view().reasons).toEqual([expect.objectContaining({ key: 'settings.paymentTypeNameRequired' })]);
  expect(sent.filter(({ method }) => method !== 'GET')).toHaveLength(2);
});
