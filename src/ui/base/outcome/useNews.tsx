import { useEffect, useEffectEvent } from 'react';
import type { Shown } from '../desk.ts';

/** Tells each new thing on this desk, also to somebody who didn't wait for it and has gone on to another page. */
export function useNews<State, News>(desk: Shown<State>, newsOf: (view: State) => News | null, tell: (news: News) => void): void {
  const newsNow = useEffectEvent(() => newsOf(desk.view()));
  const tellNow = useEffectEvent(tell);
  useEffect(() => {
    let told = newsNow();
    // Never let go of: the last change may be answered after the page has gone.
    desk.subscribe(() => {
      const news = newsNow();
      if (news !== null && news !== told) tellNow(news);
      told = news;
    });
  }, [desk]);
}
