import { classNames } from '../base/classNames.ts';
import { Modal, type ModalProps } from './Modal.tsx';

/** A form beside the page that it belongs to. Questions are dialogs. */
export function Drawer({ className, ...rest }: ModalProps & { readonly className?: string }) {
  return <Modal {...rest} className={classNames('drawer', className) ?? ''} />;
}
