import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type CSSProperties, useRef } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { favouriteKeyOf } from '../favourites.ts';
import type { SalesPagesDesk } from './salesPagesDesk.ts';

export interface FavouriteTileProps {
  readonly product: Product;
  readonly isPicked: boolean;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  /** Null for a user who may only look. */
  readonly desk: SalesPagesDesk | null;
}

export function FavouriteTile({ product, isPicked, isFirst, isLast, desk }: FavouriteTileProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const face = useRef<HTMLButtonElement>(null);
  const colour: CSSProperties & Record<'--c', string | undefined> = { '--c': product.color ?? undefined };
  const step = (by: -1 | 1) => {
    face.current?.focus(); // at the edge, the arrow is disabled and would lose the focus
    desk?.step(by);
  };
  return (
    <li className={classNames(isPicked && 'picked')} style={colour}>
      <button
        type="button"
        ref={face}
        disabled={desk === null}
        aria-pressed={isPicked}
        onClick={() => desk?.press(favouriteKeyOf(product))}
      >
        <b dir="auto">{product.title}</b>
        <Money amount={formatMoney(product.sellingPrice)} />
      </button>
      {isPicked && (
        <span className="steps">
          <IconButton label={t('webParity.moveEarlier')} disabled={isFirst} onClick={() => step(-1)}>
            <ChevronLeft />
          </IconButton>
          <IconButton label={t('webParity.moveLater')} disabled={isLast} onClick={() => step(1)}>
            <ChevronRight />
          </IconButton>
          <Button kind="text" size="row" danger onClick={() => desk?.remove()}>
            {t('webParity.remove')}
          </Button>
        </span>
      )}
    </li>
  );
}
