/** The first look that has a word which occurs in the name of the payment type. */
export function lookOfPayment<Look>(
  looks: readonly (readonly [words: readonly string[], look: Look])[],
  name: string,
): Look | null {
  const written = name.toLowerCase();
  return looks.find(([words]) => words.some((word) => written.includes(word)))?.[1] ?? null;
}
