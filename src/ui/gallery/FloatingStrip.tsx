// The upload strip as it floats over every screen, where it covers nothing that is used.

import { useState } from 'react';
import { STRIP_ANCHORS } from '../base/placement/floatingPlace.ts';
import { useFloatingPlacement } from '../base/placement/useFloatingPlacement.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { StatusStrip } from '../kit/says/StatusStrip.tsx';

export function FloatingStrip({ text, action }: { readonly text: string; readonly action: string }) {
  const [floats, setFloats] = useState(false);
  return (
    <>
      <Button kind="outline" on={floats} onClick={() => setFloats(!floats)}>
        {action}
      </Button>
      {floats && <Strip text={text} />}
    </>
  );
}

function Strip({ text }: { readonly text: string }) {
  const { ref, style, compact } = useFloatingPlacement(STRIP_ANCHORS, true, text);
  return <StatusStrip ref={ref} style={style} round={compact} tone="amber" text={text} />;
}
