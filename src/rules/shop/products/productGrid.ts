// The grid of products at the counter draws a page at a time: a thousand pictures at once would hold up the first tap.

export const SEARCH_PAGE_SIZE = 120;

/** When the end of the grid comes into sight. */
export const nextGridCount = (shown: number, total: number): number =>
  Math.min(Math.max(shown, 0) + SEARCH_PAGE_SIZE, Math.max(total, 0));

/** How much of each product is in the cart, by the server's id and in the order of the lines. */
export function cartQuantityByProduct(
  lines: readonly { readonly productId: number; readonly quantity: number }[],
): ReadonlyMap<number, number> {
  const quantities = new Map<number, number>();
  for (const { productId: id, quantity } of lines) if (id !== 0) quantities.set(id, (quantities.get(id) ?? 0) + quantity);
  return quantities;
}
