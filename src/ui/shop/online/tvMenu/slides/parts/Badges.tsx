import type { Scene } from '../scene.ts';

/** "SOLD OUT", "Only 3 left". */
export function Badges({ scene: { slide, t } }: { readonly scene: Scene }) {
  if (!slide.soldOut && slide.left === null) return null;
  return (
    <span className="badges">
      {slide.soldOut && <span className="gone">{t('soldOut')}</span>}
      {slide.left !== null && <span>{t('onlyLeft', { n: slide.left })}</span>}
    </span>
  );
}
