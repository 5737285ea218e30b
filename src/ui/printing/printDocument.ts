// A short slip as rows of text: every way of printing makes its own of them.

export type SlipRowKind = 'title' | 'center' | 'rule' | 'lr' | 'bold' | 'head' | 'text';

/** Only "lr" and "bold", a total, have a right text. */
export type SlipRow = readonly [kind: SlipRowKind, left: string, right: string];
export type PrintDocument = readonly SlipRow[];
