// Open outbox rows are always looked up by naming the four open statuses, never by "not Done": the status index then
// finds them at once, where "not Done" would walk every row uploaded in months of trading.

import { OPEN_STATUSES } from '../../contracts/outbox.ts';

export const IN_OPEN_STATUSES = `status IN (${OPEN_STATUSES.map((status) => `'${status}'`).join(',')})`;
