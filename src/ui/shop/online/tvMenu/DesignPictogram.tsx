import type { TvDesign } from '../../../../rules/shop/online/store/tvRecord.ts';
import { DESIGN_PICTOGRAMS } from './designPictograms.ts';

export function DesignPictogram({ design }: { readonly design: TvDesign }) {
  return (
    <svg className="tv-pictogram" viewBox="0 0 32 18" aria-hidden="true">
      {DESIGN_PICTOGRAMS[design].map(([role, x, y, width, height, round = 0]) => (
        <rect key={`${role} ${x} ${y}`} className={role} x={x} y={y} width={width} height={height} rx={round} />
      ))}
    </svg>
  );
}
