import { colourOf, type Look, lineClass, markPath, useTextures } from './looks.tsx';

export interface LegendProps {
  /** The same series as in the chart. */
  readonly series: readonly { readonly name: string; readonly look?: Look }[];
  readonly kind: 'lines' | 'areas';
}

/** Lists the names of the series. A chart with one series needs no legend. */
export function Legend({ series, kind }: LegendProps) {
  const looks = series.map(({ look }, at) => look ?? at);
  const { fill, defs } = useTextures(looks);
  return (
    <ul className="legend" data-uncovered="whole">
      {looks.map((look, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two shops may have a category of one name
        <li key={at}>
          {kind === 'lines' ? (
            <svg width="26" height="14" aria-hidden="true">
              <path className={lineClass(look)} d="M0 7h26" stroke={colourOf(look)} />
              <path className="mk" d={`M13 7${markPath(look)}`} fill={colourOf(look)} />
            </svg>
          ) : (
            <svg width="14" height="14" aria-hidden="true">
              {at === 0 && defs}
              <rect width="14" height="14" rx="3" fill={fill(look)} />
            </svg>
          )}
          {series[at]?.name}
        </li>
      ))}
    </ul>
  );
}
