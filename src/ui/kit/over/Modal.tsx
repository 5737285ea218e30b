// The common part of Dialog and Drawer: the dimmed page, head and foot, and where the focus goes when they open and close.

import { Dialog as Base } from '@base-ui/react/dialog';
import { ArrowLeft } from 'lucide-react';
import { type FormEvent, type ReactNode, type RefObject, useRef } from 'react';
import { useLayers } from '../base/layers.tsx';
import { CloseButton } from '../buttons/CloseButton.tsx';
import { IconButton } from '../buttons/IconButton.tsx';

export interface ModalProps {
  readonly open: boolean;
  /** Called by the ×, Escape and a click beside the dialog; the parent component then changes `open`. */
  readonly onClose: () => void;
  readonly title: ReactNode;
  /** For a dialog as large as a page: instead of the ×, an arrow with this name stands before the title. */
  readonly back?: string;
  /** Beside the title: controls that search or extend the whole content. */
  readonly tools?: ReactNode;
  readonly children: ReactNode;
  /** The buttons at the foot; the one for the next step comes last. */
  readonly footer?: ReactNode;
  /** Makes it a form: Enter in a field presses the button that has `type="submit"`. */
  readonly onSubmit?: () => void;
  /** While true, nothing closes the dialog, for example because something is being saved. */
  readonly busy?: boolean;
  /** The element that gets the focus first; by default the first field, or the last button when there is none. */
  readonly initialFocus?: RefObject<HTMLElement | null>;
  /** The element that gets the focus afterwards; by default the one that had it before. At the till that is the search field. */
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
  const isPressed = useRef(false); // `:active` has ended when the focus arrives after a long press by finger
  const firstStop = () =>
    initialFocus?.current ??
    popup.current?.querySelector<HTMLElement>(`.in ${FIELD}`) ??
    [...(popup.current?.querySelectorAll<HTMLElement>('footer button:not(:disabled)') ?? [])].at(-1);
  const submit = (event: FormEvent) => {
    event.preventDefault(); // the page's security policy forbids sending forms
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
              addEventListener('mouseup', letGo, { once: true }); // selecting text may end beside the dialog
            }}
            onFocus={({ target, nativeEvent }) => {
              // The popup itself gets the focus when the dialog opened under a lock; its first field should have it. A click beside a field
              // leads here too and changes nothing. A click on a disabled button causes no mouse event, but its focus event names the device.
              const isByPointer = 'sourceCapabilities' in nativeEvent && nativeEvent.sourceCapabilities !== null;
              if (target === popup.current && !isPressed.current && !isByPointer) firstStop()?.focus();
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
