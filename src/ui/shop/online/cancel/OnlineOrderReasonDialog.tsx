import { useState } from 'react';
import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { RadioCards } from '../../../kit/choices/RadioCards.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BLOCK_REASON, CANCEL_REASONS, OTHER_REASON, REJECT_REASONS } from '../orderLists.ts';
import {
  type GivenReason,
  onlineOrderReasonBody,
  REASON_NOTE_LENGTH,
  type ReasonBody,
  type ReasonKind,
  type ReasonProblem,
} from '../orderSteps.ts';

export interface OnlineOrderReasonDialogProps {
  readonly kind: ReasonKind;
  readonly order: Pick<OnlineOrder, 'orderNo'>;
  /** The component that opened the dialog also closes it, whether the step worked or not. */
  readonly onSubmit: (reason: ReasonBody) => Promise<void>;
  readonly onClose: () => void;
}

const NOTHING_YET: GivenReason = Object.freeze({ code: null, note: '', block: false });

/** Asks why an order is rejected or cancelled; the customer is told the reason. */
export function OnlineOrderReasonDialog({ kind, order, onSubmit, onClose }: OnlineOrderReasonDialogProps) {
  const { t } = useLanguage();
  const [given, setGiven] = useState(NOTHING_YET);
  const [problem, setProblem] = useState<ReasonProblem | null>(null);
  const [isSending, setIsSending] = useState(false);
  const { code, note, block } = given;
  const change = (part: Partial<GivenReason>) => {
    setGiven({ ...given, ...part });
    setProblem(null);
  };
  const submit = async () => {
    const body = onlineOrderReasonBody(kind, given);
    if (isSending) return;
    if (typeof body === 'string') {
      setProblem(body);
      return;
    }
    setIsSending(true);
    await onSubmit(body);
  };
  const isReject = kind === 'reject';
  const codes: readonly (1 | 2 | 3 | 4 | 5 | 6 | 9)[] = isReject ? REJECT_REASONS : CANCEL_REASONS;
  return (
    <Dialog
      open
      onClose={onClose}
      onSubmit={() => void submit()}
      busy={isSending}
      title={onlineOrdersText(t, isReject ? 'rejectTitle' : 'cancelTitle', { orderNo: order.orderNo ?? '' })}
      footer={
        <>
          <Button kind="outline" disabled={isSending} onClick={onClose}>
            {onlineOrdersText(t, 'back')}
          </Button>
          <Button type="submit" danger disabled={code === null} busy={isSending}>
            {onlineOrdersText(t, isReject ? 'reject' : 'cancelOrder')}
          </Button>
        </>
      }
    >
      <RadioCards
        plain
        label={onlineOrdersText(t, 'pickReason')}
        options={codes.map((one) => ({ value: String(one), text: onlineOrdersText(t, `reason${one}`) }))}
        value={code === null ? null : String(code)}
        onChange={(value) => change({ code: Number(value), block: Number(value) === BLOCK_REASON && block })}
      />
      {code !== null && (
        <Field
          label={onlineOrdersText(t, 'reasonNote')}
          must={code === OTHER_REASON}
          help=""
          error={problem && onlineOrdersText(t, problem)}
        >
          <TextInput dir="auto" value={note} maxLength={REASON_NOTE_LENGTH} onChange={(text) => change({ note: text })} />
        </Field>
      )}
      {isReject && code === BLOCK_REASON && (
        <Checkbox checked={block} onChange={(next) => change({ block: next })} help={onlineOrdersText(t, 'blockHelp')}>
          {onlineOrdersText(t, 'blockAsk')}
        </Checkbox>
      )}
    </Dialog>
  );
}
