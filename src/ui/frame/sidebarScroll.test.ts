import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../test/support/memoryPageStore.ts';
import { createSidebarScroll } from './sidebarScroll.ts';

test('each menu remembers its own scroll position, and starts at the top when the stored one is invalid', () => {
  const session = memoryPageStore({ 'pos.sidebar.scrollTop.overlay': 'far down' });
  createSidebarScroll(session, 'admin').save(240.6);
  expect(createSidebarScroll(session, 'admin').read()).toBe(241);
  expect(createSidebarScroll(session, 'overlay').read()).toBe(0);
});
