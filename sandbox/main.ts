// Command line: sandbox --port 5164 --seed 1 [--save file.json] [--today YYYY-MM-DD] [--base /prefix]

import { createPrivateKey } from 'node:crypto';
import { enableCompileCache } from 'node:module';
import { parseArgs } from 'node:util';

enableCompileCache(); // stripping the types takes half of the start; only modules loaded after this call are cached
const { PEOPLE } = await import('./demo/people.ts');
const { startSandbox } = await import('./startSandbox.ts');

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '5164' },
    seed: { type: 'string', default: '1' },
    save: { type: 'string' },
    today: { type: 'string' },
    base: { type: 'string', default: '' },
  },
});

const say = (line: string) => process.stdout.write(`${line}\n`);

/** A clock with the present time of day, on the given date. */
function clockOf(today: string | undefined): () => number {
  if (today === undefined) return Date.now;
  const offset = Date.parse(today) - Date.parse(new Date().toISOString().slice(0, 10));
  if (!Number.isFinite(offset)) throw new Error(`--today ${today} is no day`);
  return () => Date.now() + offset;
}

const { ZELMAR_API_BASIC_USER: username, ZELMAR_API_BASIC_PASS: password, ZELMAR_UPDATE_SIGNING_KEY: signingKey } = process.env;

try {
  const sandbox = await startSandbox({
    port: Number(values.port),
    seed: Number(values.seed),
    now: clockOf(values.today),
    pair: username && password ? { username, password } : null,
    basePath: values.base,
    log: say,
    answersEarly: true,
    ...(signingKey ? { signingKey: createPrivateKey(signingKey) } : {}),
    ...(values.save === undefined ? {} : { save: values.save }),
  });
  say(`sandbox cloud: ${sandbox.origin}${values.base}  (control: ${sandbox.control})`);
  for (const person of PEOPLE) say(`  ${person.email}  ${person.password}  ${person.about}`);
  const stop = () => void sandbox.stop().then(() => process.exit(0));
  process.once('SIGINT', stop);
  process.once('SIGTERM', stop);
} catch (error) {
  process.stderr.write(`The sandbox cloud could not start: ${error instanceof Error ? error.message : String(error)}\n`);
  process.exitCode = 1;
}
