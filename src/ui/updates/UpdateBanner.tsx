import { Download } from 'lucide-react';
import { BANNER_ANCHORS } from '../base/placement/floatingPlace.ts';
import { useFloatingPlacement } from '../base/placement/useFloatingPlacement.tsx';
import { useShop } from '../base/ShopProvider.tsx';
import { useDesk } from '../base/useDesk.tsx';
import { useDesktopText } from '../base/useDesktopText.tsx';
import { classNames } from '../kit/base/classNames.ts';
import { Button } from '../kit/buttons/Button.tsx';
import { CloseButton } from '../kit/buttons/CloseButton.tsx';
import { Tooltip } from '../kit/buttons/Tooltip.tsx';
import { ProgressLine } from '../kit/says/ProgressLine.tsx';
import type { BannerState } from './bannerState.ts';
import { createUpdateDesk } from './updateDesk.ts';
import './updates.css';

/** Announces a new version over every screen, in a place where it covers nothing that is used. */
export function UpdateBanner() {
  const { bridge, log } = useShop();
  const [desk, { banner }] = useDesk(() => createUpdateDesk({ updates: bridge()?.update ?? null, log }));
  return banner && <Banner state={banner} onLater={desk.later} onDownload={desk.download} />;
}

interface BannerProps {
  readonly state: BannerState;
  readonly onLater: () => void;
  readonly onDownload: () => void;
}

function Banner({ state, onLater, onDownload }: BannerProps) {
  const { lang, say } = useDesktopText();
  const { version, textKey, action, percent, must, canWait, graceEndsAt } = state;
  const date = graceEndsAt && new Intl.DateTimeFormat(lang, { dateStyle: 'medium', timeStyle: 'short' }).format(graceEndsAt);
  const text = [say(textKey, { version, percent }), date && say('desktop.updateGraceEnds', { date })].filter(Boolean).join(' ');
  const { ref, style, compact } = useFloatingPlacement(BANNER_ANCHORS, true, text);
  const later = say('desktop.updateLater');

  return (
    // A click on the banner takes the focus neither from the search field, into which a scanner types, nor from an open dialog.
    <div
      ref={ref}
      className={classNames('update-banner', compact && 'round')}
      data-uncovered="whole"
      data-must={must ? 1 : 0}
      style={style}
      role="status"
      aria-live="polite" // read out even while a dialog hides the page from screen readers
      onMouseDown={(event) => event.preventDefault()}
    >
      {compact ? (
        <Tooltip text={text}>
          <button type="button" aria-label={text} onClick={action ? onDownload : undefined}>
            <Download />
          </button>
        </Tooltip>
      ) : (
        <>
          <Download />
          <div>
            <p>{text}</p>
            {percent !== null && <ProgressLine share={percent / 100} label={text} />}
            <div className="do">
              {canWait && (
                <Button kind="text" size="form" onClick={onLater}>
                  {later}
                </Button>
              )}
              {action && (
                <Button size="form" onClick={onDownload}>
                  {say(action === 'restart' ? 'desktop.updateRestart' : 'desktop.updateDownload')}
                </Button>
              )}
            </div>
          </div>
          {canWait && <CloseButton label={later} onClick={onLater} />}
        </>
      )}
    </div>
  );
}
