import { expect, test } from 'vitest';
import { openGallery } from '../../../test/support/openGallery.ts';

test('a receipt on the screen has the font of the printed one', async () => {
  const gallery = await openGallery();
  const { page } = await gallery.show({ section: 'paper', lang: 'hi' });
  const status = `[...document.fonts].find(({ family }) => /Sturdy/.test(family))?.status`;
  await expect.poll(() => page.evaluate(status)).toBe('loaded');
  await gallery.close();
});
