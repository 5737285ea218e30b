import { type CSSProperties, useMemo } from 'react';
import { CodePicture } from '../../../printing/CodePicture.tsx';
import { labelBarcode } from '../../../printing/codes.ts';
import { beginsAtStart } from './labelPresets.ts';
import type { PrintedLabel, PrintedLabels } from './printedLabels.ts';

const PX_PER_MM = 96 / 25.4;
const ROLL_DOT_PX = 96 / 203; // px, the size of a dot on common label printers
const SHEET_DOT_PX = 0.5; // px; the dots of an office printer are far smaller
const [SMALLEST_PX, LARGEST_PX] = [12, 17];
const SMALLEST_CODE_PX = 11;
const LOWEST_BARS_PX = 15; // px; the bars take the height that the texts leave

/** The labels as they are printed, also for the preview. They are rendered into a window of their own, which has no React context. */
export function LabelsPaper(props: PrintedLabels) {
  const { preset, labels } = props;
  const { width, height, columns, isSheet } = preset;
  const size = Math.min(LARGEST_PX, Math.max(SMALLEST_PX, Math.floor(height / 2.5)));
  const style: CSSProperties & Record<`--${string}`, string | number> = {
    '--w': width,
    '--h': height,
    '--f': `${size}px`,
    '--code': `${Math.max(SMALLEST_CODE_PX, size - 1)}px`,
  };
  const label = (at: number) => labels[at] && <Label {...props} label={labels[at]} />;
  if (!isSheet) {
    return (
      <div className="roll" style={style}>
        {labels.map((_, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a product's labels are all alike
          <div key={at}>{label(at)}</div>
        ))}
      </div>
    );
  }
  const across = Array.from({ length: columns }, (_, column) => column);
  return (
    <table className="labels" style={style}>
      <tbody>
        {Array.from({ length: Math.ceil(labels.length / columns) }, (_, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a row of stickers has no key but its place
          <tr key={row}>
            {across.map((column) => (
              <td key={column}>{label(row * columns + column)}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function Label({ preset, format, noBarcode, label }: PrintedLabels & { readonly label: PrintedLabel }) {
  const { price, name, code } = label;
  const { isSheet, width } = preset;
  const bars = useMemo(() => {
    if (code === '') return null;
    const room = width * PX_PER_MM;
    const drawn = labelBarcode(code, { format, room, dot: isSheet ? SHEET_DOT_PX : ROLL_DOT_PX, height: LOWEST_BARS_PX });
    if (!drawn) console.error(`"${code}" can't be written as ${format} on this label.`);
    return drawn;
  }, [code, format, width, isSheet]);
  return (
    <div className={beginsAtStart(preset) ? 'label' : 'label mid'}>
      {price !== null && (
        <b>
          <bdi dir="ltr">{price}</bdi>
        </b>
      )}
      {name !== null && (
        <span className="name">
          <bdi>{name}</bdi>
        </span>
      )}
      {bars && <CodePicture code={bars} />}
      {bars && (
        <span className="text" dir="ltr">
          {code}
        </span>
      )}
      {code === '' && !isSheet && <span className="none">{noBarcode}</span>}
    </div>
  );
}
