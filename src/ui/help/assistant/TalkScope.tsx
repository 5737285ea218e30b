// The talk outlives the panel and the screen that it opens on, but its code comes with the panel, when somebody asks for the first time. So a
// session only keeps a place for it.

import { createContext, type ReactNode, type RefObject, useContext, useRef, useState } from 'react';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import type { AssistantDesk } from './desk/assistantDesk.ts';
import type { ReadAloud } from './desk/readAloud.ts';

export interface Talk {
  readonly desk: AssistantDesk;
  readonly aloud: ReadAloud;
}

interface TalkOfShop extends Talk {
  readonly businessId: number | null;
}

const TalkContext = createContext<RefObject<TalkOfShop | null> | null>(null);

export function TalkScope({ children }: { readonly children: ReactNode }) {
  return <TalkContext value={useRef<TalkOfShop>(null)}>{children}</TalkContext>;
}

/** The one of this session about the shop at hand; `make` begins it. */
export function useTalk(make: () => Talk): Talk {
  const place = useContext(TalkContext);
  if (!place) throw new Error('useTalk must be used within TalkScope');
  const businessId = useAuth().selectedBusiness?.businessId ?? null;
  const [talk] = useState(() => {
    if (place.current?.businessId !== businessId) place.current = { ...make(), businessId };
    return place.current;
  });
  return talk;
}
