import { type FormEvent, useId } from 'react';
import { useLateProblem } from '../../base/outcome/useLateProblem.tsx';
import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { NotLoaded } from '../../frame/pages/NotLoaded.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { FormSkeleton } from '../../kit/skeletons/FormSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { BusinessTypePicker } from '../../session/shops/BusinessTypePicker.tsx';
import { PROFILE_LIMITS, type ProfileField } from './businessProfile.ts';
import { createBusinessProfileDesk } from './businessProfileDesk.ts';
import './business.css';

export interface EditBusinessProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** The page "Business profile": the data about the shop that every receipt shows. */
export default function EditBusiness({ onNavigate, onLogout }: EditBusinessProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission, renameBusiness } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, view] = useDesk(() => createBusinessProfileDesk({ ...shop, onNamed: renameBusiness }));
  useOutcomeToast(desk);
  useLateProblem(desk, ({ reasons: late }) => say(...late));
  const { profile, description, notLoaded, isSaving, reasons, wrong } = view;
  const form = useId();

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (mayEdit) void desk.save();
  };
  const isWrong = (field: ProfileField) => wrong.includes(field);
  const typed = (field: Exclude<ProfileField, 'businessTypeId'>) => ({
    dir: 'auto',
    maxLength: PROFILE_LIMITS[field],
    value: profile?.[field] ?? '',
    onChange: (text: string) => desk.fill({ [field]: text }),
  });

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_BUSINESS}
      title={t('settings.editBusinessProfile')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit && profile !== null}
      actions={
        mayEdit &&
        profile && (
          <Button
            type="submit"
            form={form}
            kind={view.isChanged ? 'next' : 'raised'}
            size="form"
            busy={isSaving}
            busyText={t('settings.saving')}
          >
            {t('settings.saveChanges')}
          </Button>
        )
      }
    >
      {!profile && !notLoaded && <FormSkeleton fields={6} />}
      {notLoaded && <NotLoaded why={notLoaded} onRetry={() => void desk.loadAgain()} />}
      {profile && (
        <form id={form} className="business-profile" onSubmit={submit} noValidate>
          {reasons.length > 0 && <ErrorAlert>{say(...reasons)}</ErrorAlert>}
          <Sheet>
            <div className="f2">
              <Field label={t('settings.businessName')} must error={isWrong('name')}>
                <TextInput {...typed('name')} />
              </Field>
              <Field label={t('settings.businessType')} must error={isWrong('businessTypeId')}>
                <BusinessTypePicker
                  size="form"
                  value={profile.businessTypeId}
                  disabled={!mayEdit}
                  onChange={(businessTypeId) => desk.fill({ businessTypeId })}
                />
              </Field>
            </div>
            <div className="f2">
              <Field label={t('settings.phone')} error={isWrong('phone')}>
                <TextInput {...typed('phone')} type="tel" dir="ltr" />
              </Field>
              <Field label={t('settings.taxGstNumber')} error={isWrong('tax')}>
                <TextInput {...typed('tax')} dir="ltr" inputMode="text" />
              </Field>
            </div>
            <Field label={t('settings.address')} error={isWrong('address')}>
              <TextArea {...typed('address')} rows={3} />
            </Field>
            <Field label={t('settings.website')} error={isWrong('website')}>
              <TextInput {...typed('website')} dir="ltr" inputMode="url" />
            </Field>
            {description !== '' && (
              <dl className="described">
                <dt>{t('columns.description')}</dt>
                <dd>
                  <bdi>{description}</bdi>
                </dd>
              </dl>
            )}
          </Sheet>
        </form>
      )}
    </SettingsLayout>
  );
}
