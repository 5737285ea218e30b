// One customer's account as an owner would keep it by hand: each line is entered once, after the counter has reported it as saved, in whole
// paise and with the balance after it. The tests compare it with what the till and the cloud show.

export interface BookLine {
  /** Receipt number of a bill or refund, uuid of an entry made by hand. */
  readonly what: string;
  readonly comment: string;
  /** In paise; below 0 when it lowers the debt. */
  readonly paise: number;
}

export interface AccountBook {
  enter(line: BookLine): void;
  remove(what: string): void;
  comment(what: string, comment: string): void;
  /** Oldest first: what, comment, amount, and what is owed after it. */
  lines(): readonly (readonly [what: string, comment: string, paise: number, owed: number])[];
  owed(): number;
}

export function createAccountBook(): AccountBook {
  let lines: readonly BookLine[] = [];
  return {
    enter(line) {
      lines = [...lines, line];
    },
    remove(what) {
      lines = lines.filter((line) => line.what !== what);
    },
    comment(what, comment) {
      lines = lines.map((line) => (line.what === what ? { ...line, comment } : line));
    },
    lines() {
      let owed = 0;
      return lines.map(({ what, comment, paise }) => {
        owed += paise;
        return [what, comment, paise, owed] as const;
      });
    },
    owed: () => lines.reduce((sum, { paise }) => sum + paise, 0),
  };
}
