// Locks the gallery with the same mechanism as the PIN lock; any four digits unlock it.

import { useState } from 'react';

export function StandInLock({ onUnlock }: { readonly onUnlock: () => void }) {
  const [digits, setDigits] = useState('');
  const type = (typed: string) => {
    setDigits(typed);
    if (typed.length === 4) onUnlock();
  };
  return (
    <div className="stand-in-lock" role="dialog" aria-label="Locked" lang="en">
      <label>
        Locked. Any four digits open it.
        {/* biome-ignore lint/a11y/noAutofocus: the PIN must be typed without a click first */}
        <input autoFocus inputMode="numeric" autoComplete="off" value={digits} onChange={(event) => type(event.target.value)} />
      </label>
      <button type="button" onClick={() => type(`${digits}0`)}>
        0
      </button>
    </div>
  );
}
