import { phoneExample } from '../../../../rules/dialCodes.ts';
import type { Employee } from '../../../../rules/shop/staff/employeeRecord.ts';
import { EmployeeStatus } from '../../../base/choices/serverCodes.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import type { FormFields } from '../../../frame/lists/FormDialog.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { phoneDigits } from '../../../kit/choices/phone/phoneNumber.ts';
import { Select } from '../../../kit/choices/Select.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { PasswordInput } from '../../../kit/fields/PasswordInput.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { EmployeeChoices } from './employeeDesk.ts';
import type { EmployeeForm } from './employees.ts';

const NAME_TYPED_MAX = 64;
const EMAIL_MAX = 255;
const MOBILE_MAX = 15;

interface EmployeeFieldsProps extends FormFields<EmployeeForm> {
  readonly edited: Employee | null;
  readonly choices: EmployeeChoices;
}

export function EmployeeFields({ form, fill, isWrong, busy, edited, choices }: EmployeeFieldsProps) {
  const { t } = useLanguage();
  const { settings } = useShop();
  const say = useSaid();
  const dialCode = settings.getCountryPhoneCode();
  const { roles, businesses, missing } = choices;
  const own =
    edited?.roleId && !roles?.some(({ id }) => id === edited.roleId) ? [{ id: edited.roleId, name: edited.roleName }] : [];
  const isActive = form.status === EmployeeStatus.ACTIVE;
  return (
    <>
      <section>
        <h3>{t('security.personalInfo')}</h3>
        <div className="f2">
          <Field label={t('security.nameLabel')} error={isWrong('displayName')}>
            <TextInput
              dir="auto"
              maxLength={NAME_TYPED_MAX}
              placeholder={t('security.enterEmployeeName')}
              readOnly={busy}
              value={form.name}
              onChange={(name) => fill({ name })}
            />
          </Field>
          <Field label={t('security.emailLabel')} error={isWrong('email')}>
            <TextInput
              type="email"
              maxLength={EMAIL_MAX}
              placeholder={t('security.enterEmail')}
              readOnly={busy}
              value={form.email}
              onChange={(email) => fill({ email })}
            />
          </Field>
          <Field label={t('security.mobileNumberLabel')} error={isWrong('mobileNumber')}>
            <TextInput
              type="tel"
              before={<span className="pre num">+{dialCode}</span>}
              placeholder={phoneExample(dialCode) || t('security.enterMobile')}
              readOnly={busy}
              value={form.mobileNumber}
              onChange={(typed) => fill({ mobileNumber: phoneDigits(typed, dialCode, MOBILE_MAX) })}
            />
          </Field>
          {!edited && (
            <Field label={t('security.passwordLabel')} error={isWrong('password')}>
              <PasswordInput
                autoComplete="new-password"
                showLabel={t('security.show')}
                placeholder={t('security.enterPassword')}
                readOnly={busy}
                value={form.password}
                onChange={(password) => fill({ password })}
              />
            </Field>
          )}
        </div>
      </section>
      {missing !== null && <ErrorAlert kind="warning">{say(missing)}</ErrorAlert>}
      <section>
        <h3>{t('security.accessRole')}</h3>
        <div className="f2">
          <Field label={t('security.roleLabel')} error={isWrong('roleId')}>
            <Select
              disabled={busy}
              placeholder={t('security.selectRole')}
              options={[...own, ...(roles ?? [])].map(({ id, name }) => ({ value: String(id), text: name }))}
              value={form.roleId === '' ? null : form.roleId}
              onChange={(roleId) => fill({ roleId })}
            />
          </Field>
          <Field label={t('security.statusLabel')}>
            <span className="employeeStatus">
              <ToggleSwitch
                checked={isActive}
                disabled={busy}
                onChange={(on) => fill({ status: on ? EmployeeStatus.ACTIVE : EmployeeStatus.BLOCKED })}
              />
              {t(isActive ? 'security.statusActive' : 'security.statusBlocked')}
            </span>
          </Field>
        </div>
      </section>
      <section>
        <h3>{t('security.businessAssignment')}</h3>
        <p className="lbl">{t('security.assignBusinessLabel')}</p>
        {businesses ? (
          <div className="f2 employeePlaces">
            {businesses.map(({ id, name }) => (
              <Checkbox
                key={id}
                disabled={busy}
                checked={form.businessIds.includes(id)}
                onChange={(on) =>
                  fill({ businessIds: on ? [...form.businessIds, id] : form.businessIds.filter((one) => one !== id) })
                }
              >
                <bdi>{name}</bdi>
              </Checkbox>
            ))}
          </div>
        ) : (
          missing === null && <p className="muted">{t('security.loadingBusinesses')}</p>
        )}
      </section>
    </>
  );
}
