/**
 * Makes parts of the page ignore keys and clicks until the returned function is called. They keep their state, also open lists and
 * half-typed fields; only the focus gets lost, so it is stored before and restored afterwards.
 */
export function makeDead(parts: Iterable<Element>): () => void {
  const alive = [...parts].filter((part): part is HTMLElement => part instanceof HTMLElement && !part.inert);
  const focused = document.activeElement;
  const lost = alive.some((part) => part.contains(focused));
  for (const part of alive) part.inert = true;
  if (lost && focused instanceof HTMLElement) focused.blur(); // otherwise it receives keys until the next frame is drawn
  return () => {
    for (const part of alive) part.inert = false;
    if (lost) dialogOver(focused)?.focus({ preventScroll: true });
  };
}

/** The element itself, or the dialog that has opened over it meanwhile, because a dialog hides everything around it from screen readers. */
function dialogOver(element: Element | null): HTMLElement | null {
  const open = element?.closest('[aria-hidden="true"]') ? document.querySelectorAll('[role="dialog"]') : [element];
  const last = [...open].at(-1);
  return last instanceof HTMLElement ? last : null;
}
