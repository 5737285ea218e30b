import { use, useSyncExternalStore } from 'react';
import { NewOrderButtons } from './NewOrderButtons.tsx';
import { newOrderNoticeOf } from './newOrderNotice.ts';
import { WatchContext, type Watched } from './WatchContext.tsx';

/** Announces new orders in the bar of a billing screen, without moving anything else there. */
export function OnlineOrderDock({ screen }: { readonly screen: string }) {
  const watched = use(WatchContext);
  return watched && <Dock {...watched} screen={screen} />;
}

function Dock({ watch, openInbox, screen }: Watched & { readonly screen: string }) {
  const view = useSyncExternalStore(watch.subscribe, watch.view);
  const notice = newOrderNoticeOf(screen, view);
  if (notice?.where !== 'bar') return null;
  return <NewOrderButtons notice={notice} count={view.count} onOpen={openInbox} onUnlockSound={() => void watch.unlockSound()} />;
}
