// Two people may edit the same record at once. Only changed fields are saved, so that the later save doesn't undo the earlier one.

const isSame = (one: unknown, other: unknown): boolean =>
  Object.is(one, other) || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other));

/** The fields that differ from the saved record. */
export function changedFields<Form extends object>(saved: Form, edited: Form): Partial<Form> {
  const changed: Partial<Form> = {};
  for (const field in edited) if (!isSame(edited[field], saved[field])) changed[field] = edited[field];
  return changed;
}

/**
 * For records that are sent whole: applies the fields changed since `saved` to the record as it is `now`. `together` lists groups of fields
 * that only make sense together, so that one person's edit decides all of them: a discount of 10 means something else once it is no longer
 * a percentage.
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
