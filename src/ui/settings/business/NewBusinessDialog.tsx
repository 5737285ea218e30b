import type { Business } from '../../../rules/session/businesses.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { BusinessTypePicker } from '../../session/shops/BusinessTypePicker.tsx';
import { PROFILE_LIMITS } from './businessProfile.ts';
import { createNewBusinessDesk } from './newBusinessDesk.ts';

export interface NewBusinessDialogProps {
  readonly onClose: () => void;
  readonly onAdded: (business: Business) => void;
}

const LONGEST_ADDRESS = 500; // in characters; the form of an existing profile accepts fewer

export function NewBusinessDialog({ onClose, onAdded }: NewBusinessDialogProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { calls, log } = useShop();
  const { handleCreateBusiness } = useAuth();
  const [desk, { form, isSaving, reason, wrong }] = useDesk(() =>
    createNewBusinessDesk({ create: handleCreateBusiness, loadTypes: calls.account.loadBusinessTypes, log }),
  );
  const save = async () => {
    const added = await desk.save();
    if (added) onAdded(added);
  };
  return (
    <Dialog
      open
      title={t('settings.addBusiness')}
      busy={isSaving}
      onClose={onClose}
      onSubmit={() => void save()}
      footer={
        <>
          <Button kind="outline" disabled={isSaving} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit" busy={isSaving} busyText={t('settings.saving')}>
            {t('settings.addBusiness')}
          </Button>
        </>
      }
    >
      <div className="new-business">
        {reason && <ErrorAlert>{say(reason)}</ErrorAlert>}
        <Field label={t('settings.businessName')} must error={wrong.includes('name')}>
          <TextInput dir="auto" maxLength={PROFILE_LIMITS.name} value={form.name} onChange={(name) => desk.fill({ name })} />
        </Field>
        <Field label={t('settings.businessType')} must error={wrong.includes('businessTypeId')}>
          <BusinessTypePicker
            size="form"
            value={form.businessTypeId}
            onChange={(businessTypeId) => desk.fill({ businessTypeId })}
          />
        </Field>
        <Field label={t('settings.phone')} error={wrong.includes('phone')}>
          <TextInput
            type="tel"
            dir="ltr"
            maxLength={PROFILE_LIMITS.phone}
            value={form.phone}
            onChange={(phone) => desk.fill({ phone })}
          />
        </Field>
        <Field label={t('settings.address')} error={wrong.includes('address')}>
          <TextArea
            dir="auto"
            rows={2}
            maxLength={LONGEST_ADDRESS}
            value={form.address}
            onChange={(address) => desk.fill({ address })}
          />
        </Field>
      </div>
    </Dialog>
  );
}
