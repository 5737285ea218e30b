import JsBarcode from 'jsbarcode';
import { useLayoutEffect, useRef } from 'react';

export interface BarcodeProps {
  readonly value: string;
  readonly format: 'CODE128' | 'EAN13' | 'UPC' | 'EAN8';
  /** The height of the bars, in pixels. */
  readonly height: number;
  /** The size of the text below the bars, in pixels. */
  readonly fontSize: number;
}

/** Draws nothing when the format can't represent the value. */
export function Barcode({ value, format, height, fontSize }: BarcodeProps) {
  const picture = useRef<SVGSVGElement>(null);
  useLayoutEffect(() => {
    const svg = picture.current;
    svg?.replaceChildren(); // otherwise the old bars would stay when a new value can't be drawn
    const valid = (fits: boolean) => fits || console.error(`A barcode of the format ${format} can't be made of "${value}".`);
    JsBarcode(svg, value, { format, height, fontSize, width: 2, margin: 2, displayValue: true, valid });
  }, [value, format, height, fontSize]);
  return <svg className="barcode" ref={picture} role="img" aria-label={value} />;
}
