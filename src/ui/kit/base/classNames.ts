/** The names that hold, as one `class`; undefined when none does, so that the page has no empty attributes. */
export function classNames(...names: readonly (string | false | null | undefined)[]): string | undefined {
  return names.filter(Boolean).join(' ') || undefined;
}
