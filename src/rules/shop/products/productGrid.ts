// The product grid at the counter is drawn in pages: drawing a thousand pictures at once would delay the first tap.

export const SEARCH_PAGE_SIZE = 120;

/** How many products to show once the end of the grid comes into view. */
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
