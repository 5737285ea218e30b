import { useState } from 'react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Calendar } from '../../../kit/choices/calendar/Calendar.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { DayRange } from '../timelineRange.ts';

export interface RangeDialogProps {
  readonly range: DayRange;
  readonly today: string;
  /** The two days may come in either order. */
  readonly onApply: (from: string, to: string) => void;
  readonly onClose: () => void;
}

/** The first press begins a new range and the second one ends it. A single day is a range too. */
export function RangeDialog({ range, today, onApply, onClose }: RangeDialogProps) {
  const { t } = useLanguage();
  const [[from, to], pick] = useState<readonly [from: string, to: string | null]>([range.fromKey, range.toKey]);
  return (
    <Dialog
      open
      width="small"
      className="itemRange"
      title={t('itemDetail.rangePickTitle')}
      onClose={onClose}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" onClick={() => onApply(from, to ?? from)}>
            {t('itemDetail.rangeApply')}
          </Button>
        </>
      }
    >
      <Calendar
        from={to !== null && to < from ? to : from}
        to={to !== null && to < from ? from : to}
        max={today}
        onPick={(day) => pick(to === null ? [from, day] : [day, null])}
      />
    </Dialog>
  );
}
