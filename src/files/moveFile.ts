// Moves a finished file into its place in one step. All renames of the program go through here: a plain rename fails while a
// virus scanner reads the new file.

import { onceFree, onceFreeNow } from './heldFile.ts';

export interface MovesNow {
  renameSync(from: string, to: string): void;
}

export interface Moves {
  rename(from: string, to: string): Promise<void>;
}

/** Blocks the thread while it waits. */
export const moveFileNow = (fs: MovesNow, from: string, to: string): void => onceFreeNow(() => fs.renameSync(from, to));

export const moveFile = (fs: Moves, from: string, to: string): Promise<void> => onceFree(() => fs.rename(from, to));
