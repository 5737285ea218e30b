import { useEffect } from 'react';
import { STRIP_ANCHORS } from '../../base/placement/floatingPlace.ts';
import { useFloatingPlacement } from '../../base/placement/useFloatingPlacement.tsx';
import { useMoney, useShop } from '../../base/ShopProvider.tsx';
import { createKindsSentence } from '../../base/status/unsentKinds.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { StatusStrip } from '../../kit/says/StatusStrip.tsx';
import { syncProblemsStrings } from '../../locales/syncProblems/catalog.ts';
import { createStripDesk } from './stripDesk.ts';
import { uploadStrip } from './uploadStrip.ts';

const kindsSentence = createKindsSentence(syncProblemsStrings);

export interface NotUploadedStripProps {
  readonly screen: string;
  readonly onSignInAgain: () => void;
}

/** Says on every screen what is only on this computer. */
export function NotUploadedStrip({ screen, onSignInAgain }: NotUploadedStripProps) {
  const { status, events, clock, timers } = useShop();
  const { formatMoneyGrouped } = useMoney();
  const { lang, say } = useDesktopText();
  const [desk, input] = useDesk(() => createStripDesk({ status, events, clock, timers }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever another screen comes
  useEffect(() => desk.leaveScreen(), [desk, screen]);
  const strip = uploadStrip(input, {
    say,
    kinds: (template) => kindsSentence(input.snapshot, lang, template),
    money: formatMoneyGrouped,
  });
  const { word, tone, text = '', note = '', opens } = strip ?? {};
  const { ref, style, compact } = useFloatingPlacement(STRIP_ANCHORS, strip !== null, `${word}|${text}|${note}`);
  if (!strip || !tone) return null;

  const actions = { signIn: onSignInAgain, problems: status.openSyncProblems };
  return (
    <StatusStrip
      ref={ref}
      style={style}
      tone={tone}
      round={compact}
      text={compact && note ? `${text} · ${note}` : text}
      note={note}
      action={opens === 'signIn' ? say('desktop.signInAgain') : undefined}
      onClick={opens ? actions[opens] : undefined}
    />
  );
}
