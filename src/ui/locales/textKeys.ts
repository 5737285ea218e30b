// A text is asked for by its way through the groups, "reports.info.profit", and the compiler knows every way that ends at a text.

import type { TextTree } from './deepMerge.ts';

export type KeysOf<Tree extends TextTree> = {
  [Name in keyof Tree & string]: Tree[Name] extends TextTree ? `${Name}.${KeysOf<Tree[Name]>}` : Name;
}[keyof Tree & string];
