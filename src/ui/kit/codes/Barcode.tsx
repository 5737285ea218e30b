import JsBarcode from 'jsbarcode';
import { useLayoutEffect, useRef } from 'react';

export interface BarcodeProps {
  readonly value: string;
  readonly format: 'CODE128' | 'EAN13' | 'UPC' | 'EAN8';
  /** Of the bars, in pixels. */
  readonly height: number;
  /** Of the text below them. */
  readonly fontSize: number;
}

/** Empty when the format can't write the value. */
export function Barcode({ value, format, height, fontSize }: BarcodeProps) {
  const picture = useRef<SVGSVGElement>(null);
  useLayoutEffect(() => {
    const svg = picture.current;
    svg?.replaceChildren(); // of a value that can't be written, the bars of the last one would stay
    const valid = (fits: boolean) => fits || console.error(`A barcode of the format ${format} can't be made of "${value}".`);
    JsBarcode(svg, value, { format, height, fontSize, width: 2, margin: 2, displayValue: true, valid });
  }, [value, format, height, fontSize]);
  return <svg className="barcode" ref={picture} role="img" aria-label={value} />;
}
