// A dictionary is a tree of groups whose leaves are texts, never lists, numbers or empty values.
// Every translation is put together from its sections with this merge; it holds its own keys only
// and is never laid over the English tree, so that a missing text is seen as missing at lookup.

export interface TextTree {
  readonly [key: string]: string | TextTree;
}

const isGroup = (value: string | TextTree | undefined): value is TextTree => typeof value === 'object';

/** A new tree: the override wins at every key, and groups that both sides hold are merged key by key. */
export function deepMerge(base: TextTree, override?: TextTree): TextTree {
  const merged: Record<string, string | TextTree> = { ...base };
  for (const [key, value] of Object.entries(override ?? {})) {
    const held = merged[key];
    merged[key] = isGroup(value) && isGroup(held) ? deepMerge(held, value) : value;
  }
  return merged;
}
