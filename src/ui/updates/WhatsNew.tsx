import { useShop } from '../base/ShopProvider.tsx';
import { useDesk } from '../base/useDesk.tsx';
import { useDesktopText } from '../base/useDesktopText.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { Dialog } from '../kit/over/Dialog.tsx';
import { createWhatsNewDesk } from './whatsNewDesk.ts';
import './updates.css';

/** Rendered above every screen; opens when there are notes to show. */
export function WhatsNew({ isSelling }: { readonly isSelling: boolean }) {
  const { bridge, events, log } = useShop();
  const { say } = useDesktopText();
  const [desk, { notes, isAsked }] = useDesk(() => createWhatsNewDesk({ updates: bridge()?.update ?? null, events, log }));
  return (
    notes &&
    (isAsked || !isSelling) && (
      <Dialog
        open
        onClose={desk.close}
        className="whats-new"
        title={say('desktop.whatsNewTitle', { version: notes.version })}
        footer={<Button onClick={desk.close}>{say('desktop.close')}</Button>}
      >
        {notes.title && <b>{notes.title}</b>}
        <ul>
          {notes.items.map((item, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never change, and two may say the same
            <li key={at}>{item}</li>
          ))}
        </ul>
      </Dialog>
    )
  );
}
