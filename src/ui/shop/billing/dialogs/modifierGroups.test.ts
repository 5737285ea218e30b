import { expect, test } from 'vitest';
import { readModifier } from '../../../../rules/shop/products/optionRecords.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { selectedModifiersList } from './chosenModifiers.ts';
import { type ModifierGroup, productModifierGroups, withOption } from './modifierGroups.ts';

const MILK = readModifier({
  uuid: 'milk',
  name: 'Milk',
  modifierItem: [
    { uuid: 'oat', name: 'Oat', price: '20' },
    { uuid: 'soy', name: 'Soy' },
  ],
});
const EXTRAS = readModifier({ uuid: 'extras', name: 'Extras', modifierItem: [{ uuid: 'shot', name: 'Shot', price: 25 }] });
const EMPTY = readModifier({ uuid: 'empty', name: 'Sauce', modifierItem: [] });
const coffee = { modifiers: [{ uuid: 'extras' }, { uuid: 'empty' }, { uuid: 'milk' }] };

test.each([
  ['in the order of the shop, and none without a choice', coffee, ['Milk', 'Extras']],
  ['none for what is weighed', { ...coffee, soldBy: 1 }, []],
  ['none that the product does not name', { modifiers: [] }, []],
])('the modifier groups of a product: %s', (_, product, names) => {
  expect(productModifierGroups(readProduct(product), [MILK, EXTRAS, EMPTY]).map(({ name }) => name)).toEqual(names);
});

test('options go on the bill in the order in which their groups were first tapped, and a second tap removes one', () => {
  const [milk, extras] = productModifierGroups(readProduct(coffee), [MILK, EXTRAS]) as [ModifierGroup, ModifierGroup];
  const [oat, soy] = milk.items;
  const both = withOption(withOption(withOption({}, extras, extras.items[0]!), milk, oat!), milk, soy!);
  expect(selectedModifiersList(withOption(both, milk, oat!))).toEqual([
    { uuid: 'shot', name: 'Shot', price: 25 },
    { uuid: 'soy', name: 'Soy', price: 0 },
  ]);
  const one = { ...milk, multiSelect: false };
  expect(withOption(withOption({}, one, oat!), one, soy!).milk).toEqual([soy]);
});
