import type { CSSProperties } from 'react';
import { photoOf } from '../../../../rules/shop/photo.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../cart/cartItem.ts';

const PHOTO = 1;

/** The line that is edited: its picture, its name and what one of it costs. */
export function LineTitle({ item }: { readonly item: CartItem }) {
  const { t } = useLanguage();
  const money = useMoney();
  const photo = item.photoDisplayType === PHOTO && photoOf(item.photo);
  const style: CSSProperties & Record<'--c', string | undefined> = { '--c': item.color || undefined };
  return (
    <span className="titled">
      <span className="tile" style={style} aria-hidden="true">
        {photo ? <img className="pic" src={photo} alt="" /> : [...item.name].at(0)?.toUpperCase()}
      </span>
      <span>
        <span className="name">{item.name}</span>
        <small>
          {t('billing.basePrice')}: <Money amount={money.formatMoney(item.sellingPrice)} />
        </small>
      </span>
    </span>
  );
}
