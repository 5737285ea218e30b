// A short slip as rows of text, which each way of printing lays out itself.

export type SlipRowKind = 'title' | 'center' | 'rule' | 'lr' | 'bold' | 'head' | 'text';

/** Only "lr" and "bold", a total, have a right text. */
export type SlipRow = readonly [kind: SlipRowKind, left: string, right: string];
export type PrintDocument = readonly SlipRow[];
