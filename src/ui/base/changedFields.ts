/** What was made different. Two owners may have the same form open: each sends only this, and both changes stand. */
export function changedFields<Form extends object>(saved: Form, edited: Form): Partial<Form> {
  const changed: Partial<Form> = {};
  for (const field in edited) if (!Object.is(edited[field], saved[field])) changed[field] = edited[field];
  return changed;
}
