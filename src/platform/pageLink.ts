// The line to one page of ours: what its two scripts tell, and the tools that the isolated one offers. It outlives reloads;
// every new document brings new script worlds, and the line always speaks to the latest.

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
  /** Told by the isolated script, which the page cannot reach. */
  on<S extends keyof Signals>(signal: S, fn: (value: Signals[S]) => void): Off;
  /** Told from the page's own world. */
  onWord(fn: (word: NumberedPageWord, frameId: string) => void): Off;
  /** Uses a tool of the isolated script. Without a document of ours in the page nothing happens. */
  use<T extends keyof IsolatedTools>(tool: T, ...args: Parameters<IsolatedTools[T]>): Promise<void>;
  /** Runs a script in the own world of the frame of that name and waits for what it promises. */
  runInFrame(name: string, script: string, ms: number): Promise<unknown>;
}

export interface PageLinkOptions {
  readonly origin: string;
  readonly waitPath: string;
  readonly shortcuts: readonly Combination[];
  /** Text of `(port: PagePort) => void`. */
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

/** The page must still be paused. The promise settles when scripts and binding stand; it can run before that is awaited. */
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
      // Frames have such a world too, but no tools in it.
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

/** Functions stand in the text as they are written, texts as they were given. */
function call(fn: (...args: never[]) => unknown, args: (string | ((...args: never[]) => unknown))[]): string {
  return `(${fn})(${args.map(String).join(', ')})`;
}
