// A range of days whose ends are picked one after the other. A first day after the last one moves the last one too, and the other way
// round, so that nobody has to pick twice and no request has its last day before its first.

interface Days<Day> {
  readonly fromDate: Day;
  readonly toDate: Day;
}

const isPassed = (first: string | null, last: string | null) => first !== null && last !== null && first > last;

export const withFirstDay = <Day extends string | null>(fromDate: Day, { toDate }: Days<Day>): Days<Day> => ({
  fromDate,
  toDate: isPassed(fromDate, toDate) ? fromDate : toDate,
});

export const withLastDay = <Day extends string | null>(toDate: Day, { fromDate }: Days<Day>): Days<Day> => ({
  fromDate: isPassed(fromDate, toDate) ? toDate : fromDate,
  toDate,
});
