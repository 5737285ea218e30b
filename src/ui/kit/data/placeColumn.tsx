import type { Column } from './DataTable.tsx';

/** Which row of the whole list it is. `before`: how many come before the first one that is shown. */
export const placeColumn = <Row,>(before = 0): Column<Row> => ({
  id: 'place',
  head: '#',
  end: true,
  snug: true,
  cell: (_, at) => <span className="muted">{before + at + 1}</span>,
});
