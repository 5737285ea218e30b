import type { Column } from './DataTable.tsx';

/** A column with each row's number in the whole list. `before`: how many rows come before the first one shown. */
export const placeColumn = <Row,>(before = 0): Column<Row> => ({
  id: 'place',
  head: '#',
  end: true,
  snug: true,
  cell: (_, at) => <span className="muted">{before + at + 1}</span>,
});
