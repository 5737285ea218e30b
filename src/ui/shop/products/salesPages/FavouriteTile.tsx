import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type CSSProperties, useRef } from 'react';
import type { Fields, ProductRecord } from '../../../../contracts/records.ts';
import { text } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { Button } from '../../../kit/keys/Button.tsx';
import { IconButton } from '../../../kit/keys/IconButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { favouriteKeyOf } from '../favourites.ts';
import { nameOf, type SalesPagesDesk } from './salesPagesDesk.ts';

export interface FavouriteTileProps {
  readonly product: ProductRecord & Fields<'price'>;
  readonly isPicked: boolean;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  /** Null for who may only look. */
  readonly desk: SalesPagesDesk | null;
}

export function FavouriteTile({ product, isPicked, isFirst, isLast, desk }: FavouriteTileProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const face = useRef<HTMLButtonElement>(null);
  const colour: CSSProperties & Record<'--c', string | undefined> = { '--c': text(product.color) ?? undefined };
  const step = (by: -1 | 1) => {
    face.current?.focus(); // at the edge the arrow goes dead under the finger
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
        <b dir="auto">{nameOf(product)}</b>
        <Money amount={formatMoney(product.sellingPrice ?? product.price ?? 0)} />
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
