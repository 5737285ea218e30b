import { CloudOff } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { missingOn, type OnlineModule } from './needsInternet.ts';

export interface NeedsInternetCardProps {
  /** The current screen; another screen removes the card. */
  readonly screen: string;
  readonly onSell: () => void;
}

export function NeedsInternetCard({ screen, onSell }: NeedsInternetCardProps) {
  const { status, events } = useShop();
  const { say } = useDesktopText();
  const [missing, setMissing] = useState<OnlineModule | null>(null);
  const back = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    const look = () => missingOn(screen, status.isOnline());
    setMissing(look());
    const stops = [
      status.watchOnline(() => setMissing((shown) => look() ?? shown)), // it stays when the internet is back: the screen is still empty
      events.on('zelmar:needsInternet', ({ module }) => setMissing(module)),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [screen, status, events]);
  useEffect(() => {
    if (missing) back.current?.focus();
  }, [missing]);

  if (!missing) return null;
  const sell = () => {
    setMissing(null);
    onSell();
  };
  return (
    <section className="net-card" data-uncovered="whole" role="alert">
      <CloudOff />
      <h2>{say('desktop.needsInternetTitle')}</h2>
      <p>{say(missing === 'reports' ? 'desktop.needsInternetReports' : 'desktop.needsInternetOpensOnline')}</p>
      <Button kind="next" ref={back} onClick={sell}>
        {say('desktop.backToSales')}
      </Button>
    </section>
  );
}
