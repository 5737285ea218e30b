import { classNames } from '../base/classNames.ts';
import { Modal, type ModalProps } from './Modal.tsx';

export interface DialogProps extends ModalProps {
  /** 420, 500 or 760 px. */
  readonly width?: 'small' | 'medium' | 'wide';
  /** Only for the layout of the content. */
  readonly className?: string;
}

/** One decision or a few fields. Long forms are pages. */
export function Dialog({ width = 'medium', className, ...rest }: DialogProps) {
  return <Modal {...rest} className={classNames('dialog', width !== 'medium' && width, className) ?? ''} />;
}
