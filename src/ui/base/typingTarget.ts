const TYPED_IN: ReadonlySet<unknown> = new Set(['INPUT', 'TEXTAREA']);

/** Whether a key pressed there writes something. */
export function isTypingTarget(target: unknown): boolean {
  if (typeof target !== 'object' || target === null) return false;
  const isEditable = 'isContentEditable' in target && target.isContentEditable === true;
  return isEditable || ('tagName' in target && TYPED_IN.has(String(target.tagName).toUpperCase()));
}
