import { useEffect, useState } from 'react';
import { type LoadedNotes, loadReleaseNotes, RELEASE_NOTES_FILE } from '../../updates/releaseNotes.ts';

/** Null while they load. */
export function useReleaseNotes(): { readonly notes: LoadedNotes | null; readonly reload: () => void } {
  const [notes, setNotes] = useState<LoadedNotes | null>(null);
  const [attempt, setAttempt] = useState(1);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads anew
  useEffect(() => {
    let isWanted = true;
    setNotes(null);
    void loadReleaseNotes((...asked) => fetch(...asked), `./${RELEASE_NOTES_FILE}`).then(
      (loaded) => isWanted && setNotes(loaded),
    );
    return () => {
      isWanted = false;
    };
  }, [attempt]);
  return { notes, reload: () => setAttempt(attempt + 1) };
}
