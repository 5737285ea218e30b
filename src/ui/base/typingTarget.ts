const TYPED_IN: ReadonlySet<unknown> = new Set(['INPUT', 'TEXTAREA']);

/** True when a key pressed in this element types text. */
export function isTypingTarget(target: unknown): boolean {
  if (typeof target !== 'object' || target === null) return false;
  const isEditable = 'isContentEditable' in target && target.isContentEditable === true;
  return isEditable || ('tagName' in target && TYPED_IN.has(String(target.tagName).toUpperCase()));
}
