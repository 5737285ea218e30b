// Two people may have the same record open at once. What each of them changed stands: the later save takes back nothing of the earlier one.

const isSame = (one: unknown, other: unknown): boolean =>
  Object.is(one, other) || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other));

/** What was made different. */
export function changedFields<Form extends object>(saved: Form, edited: Form): Partial<Form> {
  const changed: Partial<Form> = {};
  for (const field in edited) if (!isSame(edited[field], saved[field])) changed[field] = edited[field];
  return changed;
}

/**
 * What was typed since `saved`, over the record as it is `now`: for what is sent whole. `together`: groups of fields that mean something only with
 * one another, so that one hand has to write them: 10 is another discount once it is no percentage.
 */
export function laidOver<Form extends object>(
  typed: Form,
  saved: Form,
  now: Form,
  together: readonly (readonly (keyof Form)[])[] = [],
): Form {
  const form = { ...now, ...changedFields(saved, typed) };
  for (const group of together) {
    if (group.every((field) => isSame(typed[field], saved[field]))) continue;
    for (const field of group) form[field] = typed[field];
  }
  return form;
}
