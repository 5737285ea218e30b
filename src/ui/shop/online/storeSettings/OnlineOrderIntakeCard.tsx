import { useLateProblem } from '../../../base/outcome/useLateProblem.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { RetryButton } from '../../../frame/pages/RetryButton.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { MESSAGE_LENGTH } from '../intakeSettings.ts';
import { createIntakeDesk } from './intakeDesk.ts';

export interface IntakeCardProps {
  readonly canManage: boolean;
  readonly onNavigate: OnNavigate;
}

const KINDS = ['allowPickup', 'allowDineIn', 'allowDelivery'] as const;

/** Whether customers can order online, and in which ways. */
export function OnlineOrderIntakeCard({ canManage, onNavigate }: IntakeCardProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { showToast } = useToast();
  const shop = useShop();
  const [desk, view] = useDesk(() => createIntakeDesk(shop));
  const { intake, problem, isChanged, isSaving, isTesting, isServerNotReady } = view;
  useLateProblem(desk, ({ intake: read, problem: late }) => (read && late ? say(late) : ''));
  const isDead = !intake || !canManage;

  const save = async () => {
    if (await desk.save()) showToast('success', onlineOrdersText(t, 'settingsSaved'));
  };
  const test = async () => {
    const { isSent, said } = await desk.sendTestOrder();
    showToast(isSent ? 'success' : 'error', say(said));
  };

  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        void save();
      }}
    >
      <Sheet title={onlineOrdersText(t, 'settingsTitle')}>
        {isServerNotReady && <ErrorAlert kind="warning">{onlineOrdersText(t, 'emptyServerNotReady')}</ErrorAlert>}
        <Checkbox
          checked={intake?.takeOrders ?? false}
          disabled={isDead}
          onChange={(takeOrders) => desk.set({ takeOrders })}
          help={onlineOrdersText(t, 'takeOrdersHelp')}
        >
          {onlineOrdersText(t, 'takeOrders')}
        </Checkbox>
        <fieldset className="kinds">
          <legend>{onlineOrdersText(t, 'orderTypes')}</legend>
          {KINDS.map((kind) => (
            <Checkbox
              key={kind}
              checked={intake?.[kind] ?? false}
              disabled={isDead}
              onChange={(isAllowed) => desk.set({ [kind]: isAllowed })}
            >
              {onlineOrdersText(t, kind)}
            </Checkbox>
          ))}
        </fieldset>
        <Field label={onlineOrdersText(t, 'pauseMessage')}>
          <TextInput
            dir="auto"
            maxLength={MESSAGE_LENGTH}
            placeholder={onlineOrdersText(t, 'pauseMessagePh')}
            value={intake?.pauseMessage ?? ''}
            disabled={isDead}
            onChange={(pauseMessage) => desk.set({ pauseMessage })}
          />
        </Field>
        <footer className="ends">
          {problem && <ErrorAlert onClose={intake ? desk.closeProblem : () => void desk.load()}>{say(problem)}</ErrorAlert>}
          {problem && !intake && <RetryButton size="form" onRetry={() => void desk.load()} />}
          <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.ONLINE_ORDERS)}>
            {onlineOrdersText(t, 'title')}
          </Button>
          {canManage && !isServerNotReady && (
            <Tooltip text={onlineOrdersText(t, 'testOrderHelp')}>
              <Button kind="outline" size="form" busy={isTesting} onClick={() => void test()}>
                {onlineOrdersText(t, 'sendTestOrder')}
              </Button>
            </Tooltip>
          )}
          {canManage && (
            <Button
              type="submit"
              kind={isChanged ? 'next' : 'raised'}
              size="form"
              className="last"
              disabled={!intake}
              busy={isSaving}
              busyText={t('settings.saving')}
            >
              {t('common.save')}
            </Button>
          )}
        </footer>
      </Sheet>
    </form>
  );
}
