import { expect, test } from 'vitest';
import { fillOfferText, type OfferValues } from './offerText.ts';

const VALUES: OfferValues = {
  name: ' Asha ',
  shop: 'Banyan',
  dateText: '25 Dec 2026',
  link: 'https://shop.example/b',
  addLink: true,
};
const TEMPLATE = 'Hi {name}, come to {shop} before {date}.\n{link}';

test.each<[what: string, text: string, values: Partial<OfferValues>, sent: string]>([
  ['every value', TEMPLATE, {}, 'Hi Asha, come to Banyan before 25 Dec 2026.\nhttps://shop.example/b'],
  ['a date with a full stop of its own', 'До {date}.', { dateText: '25 дек. 2026 г.', addLink: false }, 'До 25 дек. 2026 г.'],
  ['no link wanted', TEMPLATE, { addLink: false }, 'Hi Asha, come to Banyan before 25 Dec 2026.'],
  ['a link that the text has no place for', 'Only today! \n', {}, 'Only today!\nhttps://shop.example/b'],
  ['nothing but the link', '', {}, 'https://shop.example/b'],
  ['no name', 'Hi {name}, welcome !', { name: '', addLink: false }, 'Hi, welcome!'],
  ['a name that looks like a placeholder', 'Hi {name}', { name: '{shop}', addLink: false }, 'Hi {shop}'],
  ['holes between the lines', 'One  two\n\n\n\n{time}', { addLink: false }, 'One two\n\n{time}'],
])('the text of an offer is filled in with %s', (_, text, values, sent) => {
  expect(fillOfferText(text, { ...VALUES, ...values })).toBe(sent);
});
