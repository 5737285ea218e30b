import { Check } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { OrderStep } from '../orderSteps.ts';

const WORDS = {
  accept: 'accept',
  reject: 'reject',
  preparing: 'preparing',
  ready: 'ready',
  makeBill: 'makeBill',
  cancel: 'cancelOrder',
} as const;

export interface OnlineOrderActionButtonsProps {
  readonly steps: readonly OrderStep[];
  readonly isBusy: boolean;
  /** In a row of the list: none of them is the green button. */
  readonly compact?: boolean;
  readonly onStep: (step: OrderStep) => void;
}

/** What can be done with an order. The first leads on. */
export function OnlineOrderActionButtons({ steps, isBusy, compact = false, onStep }: OnlineOrderActionButtonsProps) {
  const { t } = useLanguage();
  return steps.map((step, place) => {
    const endsIt = step === 'reject' || step === 'cancel';
    const leadsOn = place === 0 && !endsIt;
    return (
      <Button
        key={step}
        kind={endsIt ? 'outline' : leadsOn && !compact ? 'next' : 'raised'}
        size={compact ? 'form' : 'till'}
        disabled={isBusy}
        onClick={() => onStep(step)}
      >
        {leadsOn && !compact && <Check />}
        {onlineOrdersText(t, WORDS[step])}
      </Button>
    );
  });
}
