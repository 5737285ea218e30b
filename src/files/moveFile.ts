// A finished file gets into its place in one step. Nothing else in the program renames: a virus scanner that reads the new file would stop it.

import { onceFree, onceFreeNow } from './heldFile.ts';

export interface MovesNow {
  renameSync(from: string, to: string): void;
}

export interface Moves {
  rename(from: string, to: string): Promise<void>;
}

/** Holds the thread while it waits. */
export const moveFileNow = (fs: MovesNow, from: string, to: string): void => onceFreeNow(() => fs.renameSync(from, to));

export const moveFile = (fs: Moves, from: string, to: string): Promise<void> => onceFree(() => fs.rename(from, to));
