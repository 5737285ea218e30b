// Asks where to save a file. Uses the system's own Save box where there is one. Otherwise, and in tests, which can't fill in a
// system box, a small window of ours asks for name and folder, and replaces an existing file only after asking.
//
// Takes: a runner for zenity and kdialog, the Windows calls, where there are any, and whether only our own window may be used.

import { mkdir, stat } from 'node:fs/promises';
import { homedir } from 'node:os';
import { basename, dirname, extname, resolve } from 'node:path';
import type { NativeCalls } from './native/calls.ts';
import type { RunProgram } from './runProgram.ts';
import { type PageFrame, savePage } from './smallPages.ts';
import type { SmallWindow } from './smallWindow.ts';
import type { PlatformOptions, SaveOptions } from './types.ts';

export interface SaveBoxDeps {
  readonly frame: (title: string) => Promise<PageFrame>;
  readonly run: RunProgram;
  readonly native: Pick<NativeCalls, 'savePath'> | null;
  readonly ownOnly: boolean;
  readonly log: PlatformOptions['log'];
}

/**
 * `openPage` shows a page of ours whose buttons work. Resolves with null when the user cancels; rejects when no box can be
 * opened.
 */
export type AskSavePath = (o: SaveOptions, openPage: OpenPage) => Promise<string | null>;
type OpenPage = (html: string) => Promise<SmallWindow>;

const SAVE = 1; // index of the Save button
const NO_LIMIT = 0;

export function createSaveBox({ frame, run, native, ownOnly, log }: SaveBoxDeps): AskSavePath {
  /** Returns undefined when this computer has no such box or can't open it. */
  async function systemBox({ title, filters, ...o }: SaveOptions): Promise<string | null | undefined> {
    if (native) {
      return native.savePath({ title, filters, ...o }).catch((error: unknown) => {
        log('saveBox.notOpened', { error: String(error) });
        return undefined;
      });
    }
    const start = resolve(homedir(), o.defaultPath);
    const patterns = filters.map((f) => ({ name: f.name, files: f.extensions.map((e) => `*.${e}`).join(' ') }));
    const zenity = ['--file-selection', '--save', '--confirm-overwrite', `--title=${title}`, `--filename=${start}`];
    const kdialog = ['--title', title, '--getsavefilename', start, patterns.map((p) => `${p.name} (${p.files})`).join('\n')];
    for (const [program, args] of [
      ['zenity', [...zenity, ...patterns.map((p) => `--file-filter=${p.name} | ${p.files}`)]],
      ['kdialog', kdialog],
    ] as const) {
      const { code, out } = await run(program, args, { ms: NO_LIMIT });
      if (code === 0) return out.replace(/\n$/, '');
      if (code === 1) return null;
    }
    return undefined;
  }

  async function ownBox({ title, defaultPath, filters }: SaveOptions, openPage: OpenPage): Promise<string | null> {
    const start = resolve(homedir(), defaultPath);
    const page = await openPage(savePage(await frame(title), dirname(start), basename(start)));
    let agreed = ''; // the existing file that the user has agreed to replace
    try {
      for (;;) {
        if ((await page.run('nextPress()')) !== SAVE) return null;
        const typed = await page.run('["folder", "name"].map((id) => document.getElementById(id).value.trim())');
        const [folder = '', name = ''] = typed as string[];
        const path = resolve(homedir(), folder, withExtension(name, filters));
        const problem = await problemWith(path, name, agreed);
        if (problem === null) return path;
        agreed = problem.replaces ? path : '';
        await page.run(`tellProblem(${JSON.stringify(problem.text)}, ${problem.replaces ? '"Replace"' : null})`);
      }
    } catch {
      return null; // the window was closed
    } finally {
      await page.close();
    }
  }

  return async (o, openPage) => {
    const path = ownOnly ? undefined : await systemBox(o);
    return path === undefined ? ownBox(o, openPage) : path;
  };
}

interface Problem {
  readonly text: string;
  /** Pressing Save again accepts it. */
  readonly replaces: boolean;
}

/** Returns what is wrong with the chosen path, or null. Creates the folder if it doesn't exist. */
async function problemWith(path: string, name: string, agreed: string): Promise<Problem | null> {
  if (name === '' || basename(name) !== name) return { text: 'Please type a name without "/".', replaces: false };
  try {
    await mkdir(dirname(path), { recursive: true });
  } catch {
    return { text: 'This folder cannot be used. Please choose another one.', replaces: false };
  }
  const there = await stat(path).catch(() => null);
  if (there?.isDirectory()) return { text: 'A folder has this name. Please type another one.', replaces: false };
  return there && path !== agreed ? { text: `"${basename(path)}" exists already. Replace it?`, replaces: true } : null;
}

/** Adds the extension if it is missing: without it, other computers would not know how to open the file. */
function withExtension(name: string, filters: SaveOptions['filters']): string {
  const extension = filters[0]?.extensions[0] ?? '*';
  return extname(name) !== '' || extension === '*' ? name : `${name}.${extension}`;
}
