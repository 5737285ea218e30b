import { useMemo } from 'react';
import { type QrStyle, qrSvg, svgDataUrl } from './qrSvg.ts';

export interface QrCodeProps {
  readonly text: string;
  readonly look: QrStyle;
  /** Used by styles with a logo. */
  readonly initials?: string;
  /** What the code leads to, for screen readers. */
  readonly label: string;
  /** In pixels. */
  readonly size: number;
}

/** Draws nothing when the text is too long for a QR code. */
export function QrCode({ text, look, initials = '', label, size }: QrCodeProps) {
  const address = useMemo(() => {
    try {
      return svgDataUrl(qrSvg(text, look, initials));
    } catch (error) {
      console.error('No QR code could be made.', error);
      return null;
    }
  }, [text, look, initials]);
  return address && <img className="qr" src={address} alt={label} width={size} height={size} />;
}
