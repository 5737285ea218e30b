// The talk outlives the panel and the screen that it opens on, but its code comes with the panel, when somebody asks for the first time. So a
// session only keeps a place for it.

import { createContext, type ReactNode, type RefObject, useContext, useRef, useState } from 'react';
import type { AssistantDesk } from './desk/assistantDesk.ts';
import type { ReadAloud } from './desk/readAloud.ts';

export interface Talk {
  readonly desk: AssistantDesk;
  readonly aloud: ReadAloud;
}

const TalkContext = createContext<RefObject<Talk | null> | null>(null);

export function TalkScope({ children }: { readonly children: ReactNode }) {
  return <TalkContext value={useRef<Talk>(null)}>{children}</TalkContext>;
}

/** The one of this session; `make` begins it. */
export function useTalk(make: () => Talk): Talk {
  const place = useContext(TalkContext);
  if (!place) throw new Error('useTalk must be used within TalkScope');
  const [talk] = useState(() => {
    place.current ??= make();
    return place.current;
  });
  return talk;
}
