import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import {
  hasNewRelease,
  loadReleaseNotes,
  newestReleaseId,
  RELEASE_NOTES_FILE,
  readLastSeenRelease,
} from '../../updates/releaseNotes.ts';

/** Whether there are release notes that nobody has read here; false until that is known. */
export function useWhatsNewBadge(): boolean {
  const { store } = useShop();
  const [isNew, setIsNew] = useState(false);
  useEffect(() => {
    let isShown = true;
    void loadReleaseNotes((...asked) => fetch(...asked), `./${RELEASE_NOTES_FILE}`).then((notes) => {
      if (isShown && notes.ok) setIsNew(hasNewRelease(newestReleaseId(notes.releases), readLastSeenRelease(store)));
    });
    return () => {
      isShown = false;
    };
  }, [store]);
  return isNew;
}
