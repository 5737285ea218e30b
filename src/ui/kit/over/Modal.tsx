// What Dialog and Drawer have in common: the dimmed page, head and foot, where the focus goes and how it comes back.

import { Dialog as Base } from '@base-ui/react/dialog';
import { ArrowLeft } from 'lucide-react';
import { type FormEvent, type ReactNode, type RefObject, useRef } from 'react';
import { useLayers } from '../base/layers.tsx';
import { CloseButton } from '../buttons/CloseButton.tsx';
import { IconButton } from '../buttons/IconButton.tsx';

export interface ModalProps {
  readonly open: boolean;
  /** ×, Escape and a press beside it; the owner then sets `open`. */
  readonly onClose: () => void;
  readonly title: ReactNode;
  /** It is as large as a page: an arrow of this name leads back, before the title and in place of the ×. */
  readonly back?: string;
  /** Beside it: what searches or adds to all that the dialog shows. */
  readonly tools?: ReactNode;
  readonly children: ReactNode;
  /** The buttons at its foot, the one that leads on as the last. */
  readonly footer?: ReactNode;
  /** Makes it a form: Enter in a field presses the button that has `type="submit"`. */
  readonly onSubmit?: () => void;
  /** While something is being saved: nothing closes it. */
  readonly busy?: boolean;
  /** Where the focus goes first; else into the first field, or onto the last button when there is none. */
  readonly initialFocus?: RefObject<HTMLElement | null>;
  /** Where the focus goes after; else back to where it was. At the till that is the search field. */
  readonly finalFocus?: RefObject<HTMLElement | null>;
}

const FIELD = ':is(input, select, textarea, [role="combobox"], [contenteditable]):not(:disabled, [type="hidden"])';

export function Modal({
  className,
  open,
  onClose,
  title,
  back,
  tools,
  children,
  footer,
  onSubmit,
  busy = false,
  initialFocus,
  finalFocus,
}: ModalProps & { readonly className: string }) {
  const popup = useRef<HTMLDivElement>(null);
  const isPressed = useRef(false); // `:active` is over by the time that a finger which has rested brings the focus
  const firstStop = () =>
    initialFocus?.current ??
    popup.current?.querySelector<HTMLElement>(`.in ${FIELD}`) ??
    [...(popup.current?.querySelectorAll<HTMLElement>('footer button:not(:disabled)') ?? [])].at(-1);
  const submit = (event: FormEvent) => {
    event.preventDefault(); // the page's policy lets no form leave
    event.stopPropagation(); // this dialog may stand in the form of another
    onSubmit?.();
  };
  const leave = back ? (
    <IconButton label={back} className="back">
      <ArrowLeft />
    </IconButton>
  ) : (
    <CloseButton />
  );
  const close = <Base.Close disabled={busy} render={leave} />;
  const body = (
    <>
      <div className="in">{children}</div>
      {footer && <footer>{footer}</footer>}
    </>
  );

  return (
    <Base.Root open={open} onOpenChange={(next) => next || busy || onClose()}>
      <Base.Portal container={useLayers()}>
        <Base.Backdrop className="scrim" forceRender />
        <Base.Viewport className="stage">
          <Base.Popup
            ref={popup}
            className={className}
            initialFocus={() => firstStop() ?? true}
            onMouseDown={() => {
              isPressed.current = true;
              const letGo = () => {
                isPressed.current = false;
              };
              addEventListener('mouseup', letGo, { once: true }); // whoever marks a text lets go beside the dialog
            }}
            onFocus={({ target }) => {
              // It opened under a lock. A press beside a field comes here, too, from wherever the focus was; one on a dead key is told to nobody.
              if (target === popup.current && !isPressed.current && !target.querySelector(':disabled:active'))
                firstStop()?.focus();
            }}
            {...(finalFocus && { finalFocus })}
          >
            <header>
              {back && close}
              <Base.Title>{title}</Base.Title>
              {tools}
              {!back && close}
            </header>
            {onSubmit ? (
              <form noValidate onSubmit={submit}>
                {body}
              </form>
            ) : (
              body
            )}
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  );
}
