import type { CSSProperties } from 'react';
import type { Category } from '../../../../rules/shop/products/optionRecords.ts';
import { COLOUR_CHOICES } from '../../../base/choices/serverCodes.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../../frame/lists/DeleteQuestion.tsx';
import { FormDialog } from '../../../frame/lists/FormDialog.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { RowButtons } from '../../../frame/lists/RowButtons.tsx';
import { ColourSwatches } from '../../../kit/choices/ColourSwatches.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CATEGORY } from './kinds/categoryKind.ts';
import { OptionCards } from './parts/OptionCards.tsx';
import { useOptionList } from './useOptionList.tsx';

const TYPED_MAX = 100; // more than can be saved, so that the user himself shortens a name that he has pasted
const NO_COLOUR = '#E0E0E0';
const SWATCHES = COLOUR_CHOICES.map((colour) => ({ value: colour, colour, name: colour }));

/** The categories of the shop's products, in the colours that they have on the billing screens. */
export default function CategoryList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const { may, desk, view, editor, form, saving } = useOptionList(CATEGORY, 'CATEGORY');
  const counted = (count: number, one: TextKey, many: TextKey) => `${count} ${t(count === 1 ? one : many)}`;
  const card = (row: Category) => (
    <article className="categoryCard" style={painted(row)}>
      <h2>
        <i aria-hidden="true" />
        <bdi>{row.name}</bdi>
      </h2>
      <p>{counted(row.productItemCount, 'catalog.productWord', 'catalog.productsWord')}</p>
      <RowButtons row={row} onEdit={may.edit ? editor.edit : null} onDelete={may.remove ? desk.ask : null} />
    </article>
  );
  return (
    <AdminLayout
      currentScreen={ScreenId.CATEGORIES}
      title={t('catalog.categories')}
      actions={may.create && <AddButton view={view} text={t('catalog.addCategoryButton')} onAdd={() => editor.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <OptionCards
        desk={desk}
        view={view}
        searchLabel={t('catalog.searchCategories')}
        countText={(count) => counted(count, 'catalog.categoryWord', 'catalog.categoriesWord')}
        greyCards={8}
        noneFound={t('catalog.noCategoriesMatch')}
        noneYet={t('catalog.noCategoriesYet')}
        card={card}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          title={t(form.edited ? 'catalog.editCategory' : 'catalog.addCategory')}
        >
          {({ form: typed, fill, isWrong, busy }) => (
            <>
              <Field label={t('catalog.categoryNameLabel')} error={isWrong('name')}>
                <TextInput
                  dir="auto"
                  maxLength={TYPED_MAX}
                  placeholder={t('catalog.enterCategoryName')}
                  readOnly={busy}
                  value={typed.name}
                  onChange={(name) => fill({ name })}
                />
              </Field>
              <Field label={t('catalog.color')} error={isWrong('color')}>
                <ColourSwatches
                  colours={SWATCHES}
                  disabled={busy}
                  value={COLOUR_CHOICES.find((colour) => colour === typed.color) ?? null}
                  onChange={(color) => fill({ color })}
                />
              </Field>
            </>
          )}
        </FormDialog>
      )}
      <DeleteQuestion desk={desk} view={view} title={t('catalog.deleteCategory')}>
        {({ name, productItemCount }) => (
          <>
            {t('catalog.confirmDelete')} <b dir="auto">{name}</b>?
            {productItemCount > 0 && (
              <span className="warns">{t('catalog.categoryHasProducts', { count: productItemCount })}</span>
            )}
          </>
        )}
      </DeleteQuestion>
    </AdminLayout>
  );
}

const painted = ({ color }: Category): CSSProperties & Record<'--c', string> => ({ '--c': color ?? NO_COLOUR });
