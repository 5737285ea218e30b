// `npm run offline` disconnects the till that `npm start` has opened from its cloud; `npm run online` connects it again.

import { CONTROL_PORT } from './startShop.ts';

const cut = process.argv[2] === 'offline';
const answer = await fetch(`http://localhost:${CONTROL_PORT}/faults`, {
  method: cut ? 'POST' : 'DELETE',
  headers: { 'content-type': 'application/json' },
  ...(cut && { body: JSON.stringify({ do: { kind: 'offline' } }) }),
}).catch(() => null);
if (answer?.ok) console.log(cut ? 'The line is cut.' : 'The line is mended. The till finds it within half a minute.');
else {
  console.error('No demo shop runs here. Type npm start first.');
  process.exitCode = 1;
}
