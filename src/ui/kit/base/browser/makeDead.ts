/**
 * Parts of the page that hear no key and no finger until the answer is called. They stay as they are, open lists and half-typed
 * fields too; only the focus is lost on the way, so it is noted before and given back after.
 */
export function makeDead(parts: Iterable<Element>): () => void {
  const alive = [...parts].filter((part): part is HTMLElement => part instanceof HTMLElement && !part.inert);
  const focused = document.activeElement;
  const lost = alive.some((part) => part.contains(focused));
  for (const part of alive) part.inert = true;
  if (lost && focused instanceof HTMLElement) focused.blur(); // else it hears keys until the next picture is drawn
  return () => {
    for (const part of alive) part.inert = false;
    if (lost) dialogOver(focused)?.focus({ preventScroll: true });
  };
}

/** The element itself, or the dialog that has opened over it meanwhile: that one makes all around it silent. */
function dialogOver(element: Element | null): HTMLElement | null {
  const open = element?.closest('[aria-hidden="true"]') ? document.querySelectorAll('[role="dialog"]') : [element];
  const last = [...open].at(-1);
  return last instanceof HTMLElement ? last : null;
}
