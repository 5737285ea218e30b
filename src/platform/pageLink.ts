// The connection to one page of ours: carries what its two scripts report, and calls the functions of the isolated one. It
// survives reloads: every new document has new script contexts, and the connection always uses the latest.

import { within } from './browserProcess.ts';
import { isolated } from './pageScripts/isolated.ts';
import { pageWorld } from './pageScripts/pageWorld.ts';
import type { Combination, IsolatedTools, NumberedPageWord, Signals } from './pageScripts/port.ts';
import type { Answer } from './pipeClient.ts';
import { plainJson } from './plainJson.ts';
import { fateOfKey } from './shortcuts.ts';
import type { Attached } from './targets.ts';
import type { Off } from './types.ts';

export interface PageLink {
  readonly page: Attached;
  /** Signals of the isolated script, which page code cannot reach. */
  on<S extends keyof Signals>(signal: S, fn: (value: Signals[S]) => void): Off;
  /** Messages from the page's own script context. */
  onWord(fn: (word: NumberedPageWord, frameId: string) => void): Off;
  /** Calls a function of the isolated script. Does nothing while the page shows no document of ours. */
  use<T extends keyof IsolatedTools>(tool: T, ...args: Parameters<IsolatedTools[T]>): Promise<void>;
  /** Runs a script in the page context of the frame with this name, and returns what its promise resolves to. */
  runInFrame(name: string, script: string, ms: number): Promise<unknown>;
}

export interface PageLinkOptions {
  readonly origin: string;
  readonly waitPath: string;
  readonly shortcuts: readonly Combination[];
  /** Source text of a function `(port: PagePort) => void`. */
  readonly pageScript: string | undefined;
}

const WORLD = 'platform';
const BINDING = 'platformTell';
const TOOLS = 'platformTools';
const EVENTS = { fromPage: 'platform-from-page', toPage: 'platform-to-page' };

interface Context {
  readonly frameId: string;
  readonly isDefault: boolean;
  readonly world: string;
}

/**
 * The page must still be paused. `ready` resolves when scripts and binding are installed; the page may be resumed before that.
 */
export function linkPage(page: Attached, o: PageLinkOptions): { link: PageLink; ready: Promise<unknown> } {
  const contexts = new Map<number, Context>();
  const signalListeners = new Map<string, Set<(value: never) => void>>();
  const wordListeners = new Set<(word: NumberedPageWord, frameId: string) => void>();

  page.on('Runtime.executionContextCreated', ({ context }) => {
    const { frameId, isDefault } = context.auxData as { frameId: string; isDefault: boolean };
    contexts.set(context.id, { frameId, isDefault, world: context.name });
  });
  page.on('Runtime.executionContextDestroyed', (e) => contexts.delete(e.executionContextId));
  page.on('Runtime.executionContextsCleared', () => contexts.clear());

  page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
    const context = contexts.get(executionContextId);
    if (name !== BINDING || context?.world !== WORLD) return;
    const cut = payload.indexOf('\n');
    const signal = payload.slice(0, cut);
    const value = JSON.parse(payload.slice(cut + 1));
    if (signal === 'page') for (const fn of wordListeners) fn(value, context.frameId);
    else for (const fn of signalListeners.get(signal) ?? []) fn(value as never);
  });

  const { origin, waitPath, shortcuts } = o;
  const scripts = {
    isolated: call(isolated, [JSON.stringify({ origin, binding: BINDING, tools: TOOLS, ...EVENTS, shortcuts }), fateOfKey]),
    pageWorld: call(pageWorld, [JSON.stringify({ origin, waitPath, ...EVENTS }), plainJson, o.pageScript ?? 'null']),
  };
  const ready = Promise.all([
    page.send('Runtime.enable'),
    page.send('Runtime.addBinding', { name: BINDING, executionContextName: WORLD }),
    page.send('Page.addScriptToEvaluateOnNewDocument', { source: scripts.isolated, worldName: WORLD }),
    page.send('Page.addScriptToEvaluateOnNewDocument', { source: scripts.pageWorld }),
  ]);

  const contextWhere = (fits: (context: Context) => boolean) => [...contexts].findLast(([, context]) => fits(context))?.[0];

  const link = Object.freeze<PageLink>({
    page,
    on: (signal, fn) => {
      const set = signalListeners.get(signal) ?? new Set();
      signalListeners.set(signal, set.add(fn));
      return () => {
        set.delete(fn);
      };
    },
    onWord: (fn) => {
      wordListeners.add(fn);
      return () => {
        wordListeners.delete(fn);
      };
    },
    use: async (tool, ...args) => {
      // Frames have this script context too, but without the functions.
      const contextId = contextWhere(({ frameId, world }) => frameId === page.targetId && world === WORLD);
      if (contextId === undefined) return;
      const expression = `globalThis.${TOOLS}?.${tool}(${args.map((arg) => JSON.stringify(arg)).join()})`;
      resultOf(await page.send('Runtime.evaluate', { expression, contextId }));
    },
    runInFrame: async (name, script, ms) => {
      const { frameTree } = await page.send('Page.getFrameTree');
      const frame = frameTree.childFrames?.find((child) => child.frame.name === name)?.frame;
      const contextId = frame && contextWhere(({ frameId, isDefault }) => isDefault && frameId === frame.id);
      if (contextId === undefined) throw new Error(`no frame ${name}`);
      const run = page.send('Runtime.evaluate', { expression: script, contextId, awaitPromise: true, returnByValue: true });
      return resultOf(await within(ms, run));
    },
  });
  return { link, ready };
}

function resultOf({ result, exceptionDetails }: Answer<'Runtime.evaluate'>): unknown {
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result.value;
}

/** Source text of a call: functions are inserted as their source, texts unchanged. */
function call(fn: (...args: never[]) => unknown, args: (string | ((...args: never[]) => unknown))[]): string {
  return `(${fn})(${args.map(String).join(', ')})`;
}
