// What `npm test` runs once the packages are installed: types, style and the build of the pages at the same time, then all tests.
// A failure doesn't stop the rest, so that one run reports everything.

import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './packages.mjs';
import { ensurePages } from './pages.ts';
import { runTool } from './programs.ts';
import { openScreen } from './screen.ts';
import { say } from './setUp.mjs';
import { ensureSystemPrograms } from './systemPrograms.ts';

const RESULT = join(root, 'build/tests.json');

/** Returns the exit code. */
export async function runChecks(testArgs: readonly string[]): Promise<number> {
  if (!(await ensureSystemPrograms('test'))) return 1;
  say('Checking types and style …');
  const early = await Promise.all([
    quietly('Types', runTool('tsc', ['-b'], { from: 'typescript' })),
    quietly('Style', runTool('biome', ['check'], { from: '@biomejs/biome' })),
    ensurePages(),
  ]);
  const tests = await runTests(testArgs);
  return tests && !early.includes(false) ? 0 : 1;
}

async function quietly(what: string, check: ReturnType<typeof runTool>): Promise<boolean> {
  const { code, output } = await check;
  if (code !== 0) console.error(`${output}\n${what}: failed.`);
  return code === 0;
}

async function runTests(args: readonly string[]): Promise<boolean> {
  const { env, platform } = process;
  const screen = platform === 'linux' && !env.DISPLAY && !env.WAYLAND_DISPLAY ? await openScreen() : null;
  try {
    rmSync(RESULT, { force: true });
    const { code } = await runTool(
      'vitest',
      ['run', '--reporter=default', '--reporter=json', `--outputFile=${RESULT}`, ...args],
      {
        show: true,
        env: screen ? { ...env, DISPLAY: screen.display } : env,
      },
    );
    say(closingLine(code === 0));
    return code === 0;
  } finally {
    await screen?.close();
  }
}

/** The last line has this form and stands alone, because build servers read it. */
function closingLine(passed: boolean): string {
  if (!existsSync(RESULT)) return '0 passed, 1 failed'; // the runner itself did not start
  const result: {
    numPassedTests: number;
    numFailedTests: number;
    testResults: { status: string; assertionResults: unknown[] }[];
  } = JSON.parse(readFileSync(RESULT, 'utf8'));
  const unread = result.testResults.filter((file) => file.status === 'failed' && file.assertionResults.length === 0).length;
  const failed = result.numFailedTests + unread;
  // A process that died reports no failed test.
  return `${result.numPassedTests} passed, ${passed ? failed : Math.max(1, failed)} failed`;
}
