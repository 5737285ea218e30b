import { useLateProblem } from '../../base/outcome/useLateProblem.tsx';
import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { UntilRead } from '../../frame/pages/UntilRead.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { NumberInput } from '../../kit/fields/NumberInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { FormSkeleton } from '../../kit/skeletons/FormSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { createLoyaltyDesk, type LoyaltyField } from './loyaltyDesk.ts';
import './loyalty.css';

export interface LoyaltySettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const PLACEHOLDERS = { loyaltyPercentage: '0', loyaltyMinRedeem: '0', loyaltyMaxRedeemPercent: '100' };

/** "Loyalty": how customers earn points, and how far a bill can be paid with them. */
export default function LoyaltySettings({ onNavigate, onLogout }: LoyaltySettingsProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_LOYALTY_SETTINGS_EDIT');
  const shop = useShop();
  const [desk, { state, texts, isUnsaved, isSaving, isRedeemReady, problem }] = useDesk(() => createLoyaltyDesk(shop));
  useOutcomeToast(desk);
  useLateProblem(desk, ({ problem: late }) => (late ? say(late.text) : ''));

  const input = (field: LoyaltyField, more: { min: number; max?: number; unit?: string; disabled?: boolean }) => (
    <NumberInput
      kind={field === 'loyaltyMinRedeem' ? 'money' : 'measure'}
      size="form"
      className={problem?.field === field ? 'error' : undefined}
      aria-invalid={problem?.field === field}
      placeholder={PLACEHOLDERS[field]}
      value={texts[field]}
      onChange={(text) => desk.type(field, text)}
      {...more}
    />
  );

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_LOYALTY}
      title={t('settings.loyaltySettings')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit && state === 'ready'}
    >
      <div className="loyalty-settings">
        <UntilRead
          state={state}
          skeleton={<FormSkeleton fields={3} />}
          failed="settings.failedLoadLoyalty"
          onRetry={() => void desk.load()}
        >
          <form
            onSubmit={(event) => {
              event.preventDefault();
              void desk.save();
            }}
          >
            {problem && <ErrorAlert>{say(problem.text)}</ErrorAlert>}
            {!isRedeemReady && <ErrorAlert kind="warning">{t('settings.loyaltyRedeemNotReady')}</ErrorAlert>}
            <Sheet title={t('settings.loyaltySettings')} flush>
              <SettingsRow label={t('settings.loyaltyPercentage')} helpText={t('settings.loyaltyPercentageHelp')}>
                {input('loyaltyPercentage', { min: 0, max: 100, unit: '%' })}
              </SettingsRow>
              <SettingsRow label={t('settings.loyaltyMinRedeem')} helpText={t('settings.loyaltyMinRedeemHelp')}>
                {input('loyaltyMinRedeem', { min: 0, disabled: !isRedeemReady })}
              </SettingsRow>
              <SettingsRow label={t('settings.loyaltyMaxRedeem')} helpText={t('settings.loyaltyMaxRedeemHelp')}>
                {input('loyaltyMaxRedeemPercent', { min: 1, max: 100, unit: '%', disabled: !isRedeemReady })}
              </SettingsRow>
              {mayEdit && (
                <div className="save">
                  <Button
                    type="submit"
                    kind={isUnsaved ? 'next' : 'raised'}
                    disabled={!isUnsaved && !isSaving}
                    busy={isSaving}
                    busyText={t('settings.saving')}
                  >
                    {t('common.save')}
                  </Button>
                </div>
              )}
            </Sheet>
          </form>
        </UntilRead>
      </div>
    </SettingsLayout>
  );
}
