import { memo } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type LineDisplay, quantityOf } from './lineColumns.tsx';
import { isSameLine, type ShownLine } from './shownLine.ts';

export interface LineCardProps {
  readonly line: ShownLine;
  /** From 0. */
  readonly at: number;
  readonly isSelected: boolean;
  readonly isFlashing: boolean;
  /** Must be the same object as long as the settings stay the same. */
  readonly display: LineDisplay;
}

export const LineCard = memo(
  function LineCard({ line, at, isSelected, isFlashing, display }: LineCardProps) {
    const { t } = useLanguage();
    const { toFixedMoney } = useMoney();
    return (
      <li
        data-line={line.id}
        data-uncovered="line"
        className={classNames(isSelected && 'sel', isFlashing && 'flash')}
        aria-current={isSelected || undefined}
      >
        <div>
          <span className="no">{at + 1}.</span>
          <b className="grow">
            <bdi>{line.name}</bdi>
            {line.code && <span className="tag num">{line.code}</span>}
          </b>
          <b>
            <Money amount={toFixedMoney(line.amount)} />
          </b>
        </div>
        <p>
          <span className="num">
            <Money amount={toFixedMoney(line.price)} /> × {quantityOf(line, display)}
          </span>
          {line.discount > 0 && (
            <span className="bad">
              {t('counter.discColon')}: <Money amount={`-${toFixedMoney(line.discount)}`} />
            </span>
          )}
          {line.tax > 0 && (
            <span>
              {t('counter.taxLabel')}: <Money amount={toFixedMoney(line.tax)} />
            </span>
          )}
        </p>
      </li>
    );
  },
  (before, next) =>
    before.at === next.at &&
    before.isSelected === next.isSelected &&
    before.isFlashing === next.isFlashing &&
    before.display === next.display &&
    isSameLine(before.line, next.line),
);
