// The printer settings that apply at this moment. The file is checked for every print, so that an owner's edit works at once, but
// it is read only when it has changed. Until a printer is chosen on a new computer, everything goes through the print dialog,
// because the system's default printer may not be the one for receipts.

import type * as nodeFs from 'node:fs';
import { dirname, join } from 'node:path';
import type { StorageSnapshot } from '../../contracts/pageStorage.ts';
import {
  DEFAULT_SETTINGS,
  type EffectiveSettings,
  effectiveSettings,
  normaliseSettings,
  type PrinterSettings,
  PrintMode,
  readSettings,
  SETTINGS_FILE,
  type SettingsFs,
  settingsProblems,
  writeSettings,
} from '../../core/printing/printerSettings.ts';

export interface SettingsInForceDeps {
  readonly fs: SettingsFs & Pick<typeof nodeFs, 'statSync'>;
  /** Null: the defaults are in force and nothing can be saved. */
  readonly userDataDir: string | null;
  readonly getKv: () => StorageSnapshot;
  /** True when a missing file means that nobody has chosen a printer yet. */
  readonly firstPrintAsks: boolean;
}

export interface InForce extends EffectiveSettings {
  readonly chosen: boolean;
}

export type SavedSettings =
  { readonly ok: true; readonly settings: PrinterSettings } | { readonly ok: false; readonly problems: readonly string[] };

export interface SettingsInForce {
  /** The file's own values. */
  fileSettings(): PrinterSettings;
  unchosen(): boolean;
  effective(): InForce;
  /** Throws when the file can't be written; it stays unchanged then. */
  setSettings(typed: unknown): SavedSettings;
  /** The file to open in an editor; it is created when missing. Null when it can't be. */
  fileToEdit(): string | null;
}

const NO_FILE = -1;

export function createSettingsInForce({ fs, userDataDir, getKv, firstPrintAsks }: SettingsInForceDeps): SettingsInForce {
  const file = userDataDir === null ? null : join(userDataDir, SETTINGS_FILE);
  let lastRead: { readonly changedAt: number; readonly settings: PrinterSettings } | null = null;

  function changedAt(path: string): number {
    try {
      return fs.statSync(path).mtimeMs;
    } catch {
      return NO_FILE;
    }
  }

  function fileSettings(): PrinterSettings {
    if (file === null) return DEFAULT_SETTINGS;
    const at = changedAt(file);
    if (lastRead?.changedAt !== at) lastRead = { changedAt: at, settings: readSettings(fs, file) };
    return lastRead.settings;
  }

  const unchosen = () => firstPrintAsks && file !== null && changedAt(file) === NO_FILE;

  function write(path: string, settings: unknown): PrinterSettings {
    lastRead = null; // two writes within one tick of the file system's clock have the same time
    return writeSettings(fs, path, settings, dirname);
  }

  return Object.freeze<SettingsInForce>({
    fileSettings,
    unchosen,
    effective() {
      const settings = effectiveSettings(fileSettings(), getKv());
      return Object.freeze(
        unchosen() ? { ...settings, silent: false, raw: false, chosen: false } : { ...settings, chosen: true },
      );
    },
    setSettings(typed) {
      const problems = settingsProblems(normaliseSettings(typed), typed);
      if (problems.length > 0) return { ok: false, problems };
      if (file === null) return { ok: false, problems: ["Printer settings can't be saved on this computer."] };
      return { ok: true, settings: write(file, typed) };
    },
    fileToEdit() {
      if (file !== null && changedAt(file) === NO_FILE) {
        write(file, unchosen() ? { ...DEFAULT_SETTINGS, mode: PrintMode.Dialog } : fileSettings());
      }
      return file;
    },
  });
}
