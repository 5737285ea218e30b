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
  /** For a row of the list, in which no button is the green one. */
  readonly compact?: boolean;
  readonly onStep: (step: OrderStep) => void;
}

/** The buttons for the steps that the order allows now. The first one takes it further. */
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
