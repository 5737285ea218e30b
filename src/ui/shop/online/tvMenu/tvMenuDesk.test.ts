import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { hasChanged } from '../storeLook/draft.ts';
import { createTvMenuDesk, tickCategory } from './tvMenuDesk.ts';

function openDesk() {
  let isOnline = true;
  let kept: unknown = { design: 3, color: '#C0392B' };
  const { shop, sent } = openPageShop({
    answer({ method, url, data }) {
      if (!isOnline) return offline;
      if (url.includes('/Preview')) return accepted({ data: { store: { name: 'Green Mill' }, categories: [], products: [] } });
      if (method === 'POST') kept = url.includes('reset') ? {} : data;
      return accepted({ data: { slug: ' mill ', storeUrl: 'https://s.example/mill', currencySymbol: 'KD', tv: kept } });
    },
  });
  const cutOff = () => {
    isOnline = false;
  };
  const changeElsewhere = (tv: object) => {
    kept = tv;
  };
  return { desk: createTvMenuDesk(shop), sent, cutOff, changeElsewhere };
}

const opened = async () => {
  const till = openDesk();
  till.desk.open();
  await expect.poll(() => till.desk.view().store).not.toBeNull();
  return till;
};

test('a change shows at once, and is saved only by the button', async () => {
  const { desk, sent } = await opened();
  const { draft } = desk;
  expect(desk.view().store).toMatchObject({
    slug: 'mill',
    available: true,
    isLive: false,
    links: { tvUrl: 'https://s.example/mill/tv' },
  });
  expect(draft.view().edited).toMatchObject({ design: 3, color: '#C0392B', speed: 8 });
  draft.edit({ speed: 20 });
  expect(hasChanged(draft.view())).toBe(true);
  draft.edit({ speed: 8 });
  expect(hasChanged(draft.view())).toBe(false);
  draft.edit({ speed: 12 });
  await Promise.all([draft.save(), draft.save()]); // pressed twice
  expect(sent.filter(({ method }) => method === 'POST').map(({ data }) => data)).toEqual([draft.view().saved]);
  expect(draft.view()).toMatchObject({ saved: { speed: 12 }, isBusy: false, outcome: { isSaved: true, text: 'tvMenu.saved' } });
  await draft.reset();
  expect(draft.view().edited).toMatchObject({ design: 1, color: '' });
});

test('saving keeps what somebody else has changed on the TV menu meanwhile', async () => {
  const { desk, changeElsewhere } = await opened();
  changeElsewhere({ design: 3, color: '#C0392B', message: 'Closed on Friday' });
  desk.draft.edit({ speed: 12 });
  const saving = desk.draft.save();
  desk.draft.edit({ design: 9 }); // during the save
  await saving;
  expect(desk.draft.view()).toMatchObject({
    saved: { speed: 12, message: 'Closed on Friday', design: 3 },
    edited: { speed: 12, message: 'Closed on Friday', design: 9 },
  });
});

test('a change that could not be saved stays in the editor', async () => {
  const { desk, cutOff } = await opened();
  cutOff();
  desk.draft.edit({ design: 9 });
  await desk.draft.save();
  expect(desk.draft.view()).toMatchObject({
    edited: { design: 9 },
    saved: { design: 3 },
    isBusy: false,
    outcome: { isSaved: false },
  });
});

test('without the internet the screen says so', async () => {
  const { desk, cutOff } = openDesk();
  cutOff();
  desk.open();
  await expect.poll(() => desk.view().problem).not.toBeNull();
  expect(desk.view().store).toBeNull();
});

test.each([
  [null, 'b', ['a', 'c']],
  [[], 'b', ['a', 'c']],
  [['a'], 'a', null],
  [['a', 'b'], 'c', null],
  [['a'], 'b', ['a', 'b']],
])('with %o chosen of three categories, a press on %s leaves %o chosen', (chosen, id, next) => {
  expect(tickCategory(chosen, ['a', 'b', 'c'], id)).toEqual(next);
});
