import { useEffect, useEffectEvent } from 'react';
import type { Shown } from '../desk.ts';

/** Calls `tell` with every new message of the desk, also after the user has gone on to another page. */
export function useNews<State, News>(desk: Shown<State>, newsOf: (view: State) => News | null, tell: (news: News) => void): void {
  const newsNow = useEffectEvent(() => newsOf(desk.view()));
  const tellNow = useEffectEvent(tell);
  useEffect(() => {
    let told = newsNow();
    // Never unsubscribes: the last change may be answered after the page was left.
    desk.subscribe(() => {
      const news = newsNow();
      if (news !== null && news !== told) tellNow(news);
      told = news;
    });
  }, [desk]);
}
