import { useMemo } from 'react';
import { type QrStyle, qrSvg, svgDataUrl } from './qrSvg.ts';

export interface QrCodeProps {
  readonly text: string;
  readonly look: QrStyle;
  /** For a look with a logo. */
  readonly initials?: string;
  /** What it leads to; read out. */
  readonly label: string;
  /** In pixels. */
  readonly size: number;
}

/** Nothing when the text is too long for a code. */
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
