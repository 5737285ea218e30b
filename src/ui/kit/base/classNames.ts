/** Joins the given names to one `class`; undefined when there is none, so that the element gets no empty attribute. */
export function classNames(...names: readonly (string | false | null | undefined)[]): string | undefined {
  return names.filter(Boolean).join(' ') || undefined;
}
