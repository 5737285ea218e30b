// Keeps the chat for the whole session, also when its panel or screen is closed. The code of the chat is loaded with the panel, when it is
// first opened, so this file only provides the place where it is stored.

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

/** The session's chat about the current shop; `make` creates it when there is none yet. */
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
