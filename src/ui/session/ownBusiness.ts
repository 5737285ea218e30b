export interface OwnBusiness {
  readonly id: string;
  readonly name: string;
}

/** The businesses whose name contains the typed letters. */
export function businessesNamed<Any extends { readonly label: string }>(options: readonly Any[], search: string): readonly Any[] {
  const letters = search.trim().toLowerCase();
  return options.filter(({ label }) => label.toLowerCase().includes(letters));
}
