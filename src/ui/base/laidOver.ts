// For records that the server takes whole: two people may have one open at once, and the later save must not take back what the earlier one changed.

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * What was typed, over what somebody else has made of the rest meanwhile. `before`: as it was shown first. Fields that mean something only
 * `together` come from one hand: 10 is another discount once it is no percentage.
 */
export function laidOver<Form extends object>(
  typed: Form,
  before: Form,
  now: Form,
  together: readonly (keyof Form)[] = [],
): Form {
  const form = { ...now };
  const isTyped = (field: keyof Form) => !isSame(typed[field], before[field]);
  for (const field in typed) {
    if (together.includes(field) ? together.some(isTyped) : isTyped(field)) form[field] = typed[field];
  }
  return form;
}
