import { type Category, readCategory } from '../../../../rules/shop/products/optionRecords.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CATEGORY } from './kinds/categoryKind.ts';
import { createOptionFormDesk } from './optionDesks.ts';

export interface NewCategoryDialogProps {
  /** Never called while the category is being saved. */
  readonly onClose: () => void;
  /** Called when the category is saved; the lists contain it when they are read next. The component that opened the dialog then closes it. */
  readonly onCreated: (category: Category) => void;
}

/** Creates a category while a product is being filled in. For users who may create categories. */
export function NewCategoryDialog({ onClose, onCreated }: NewCategoryDialogProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, { form, busy, reasons }] = useDesk(() => createOptionFormDesk(CATEGORY, null, shop));
  const say = useSaid();
  const save = async () => {
    const saved = await desk.save();
    if (saved) onCreated(readCategory(saved));
  };
  return (
    <Dialog
      open
      width="small"
      title={t('catalog.newCategoryTitle')}
      busy={busy}
      onClose={onClose}
      onSubmit={() => void save()}
      footer={
        <>
          <Button kind="outline" disabled={busy} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit" busy={busy} busyText={t('catalog.saving')}>
            {t('common.save')}
          </Button>
        </>
      }
    >
      <Field label={t('catalog.categoryNameLabel')} error={say(...reasons)} help="">
        <TextInput
          dir="auto"
          placeholder={t('catalog.enterCategoryName')}
          maxLength={100}
          value={form.name}
          onChange={(name) => desk.fill({ name })}
        />
      </Field>
    </Dialog>
  );
}
