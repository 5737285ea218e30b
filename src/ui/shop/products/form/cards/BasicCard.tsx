import { type Ref, useState } from 'react';
import { LOCAL_NAME_MAX_LENGTH } from '../../../../../rules/shop/products/localName.ts';
import type { Category } from '../../../../../rules/shop/products/optionRecords.ts';
import type { Said } from '../../../../base/said.ts';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SearchableSelect } from '../../../../kit/choices/SearchableSelect.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { NewCategoryDialog } from '../../options/NewCategoryDialog.tsx';
import type { CardProps } from './cardProps.ts';

interface BasicCardProps extends CardProps {
  readonly nameProblem: Said | null;
  readonly nameRef: Ref<HTMLInputElement>;
  readonly mayAddCategory: boolean;
  readonly onNewCategory: (category: Category) => void;
}

const PRODUCT_NAME_INPUT_MAX = 100; // more than can be saved, so that a user who pastes a long name sees how much is too much
const NEW_CATEGORY_VALUE = '__new_category__';

export function BasicCard({
  values,
  lists,
  fill,
  isWrong,
  markOf,
  nameProblem,
  nameRef,
  mayAddCategory,
  onNewCategory,
}: BasicCardProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const [isAdding, setAdding] = useState(false);
  const categories = lists.categories.map(({ uuid, name, color }) => ({
    value: uuid,
    label: name,
    color: color ?? undefined,
  }));
  return (
    <Sheet title={t('catalog.basicInfo')}>
      <Field
        label={t('catalog.productNameLabel')}
        error={nameProblem ? say(nameProblem) : isWrong('title') || isWrong('name')}
        doubt={markOf('name')}
      >
        <TextInput
          ref={nameRef}
          dir="auto"
          autoFocus
          placeholder={t('catalog.enterProductName')}
          maxLength={PRODUCT_NAME_INPUT_MAX}
          value={values.name}
          onChange={(name) => fill({ name })}
        />
      </Field>
      <Field label={t('addons.localNameLabel')} help={t('addons.localNameHelp')}>
        <TextInput
          dir="auto"
          lang="ta"
          placeholder={t('addons.localNamePlaceholder')}
          maxLength={LOCAL_NAME_MAX_LENGTH}
          value={values.localName}
          onChange={(localName) => fill({ localName })}
        />
      </Field>
      <div className="f2">
        <Field label={t('columns.category')} must error={isWrong('categoryId')} doubt={markOf('categoryId')}>
          <SearchableSelect
            options={
              mayAddCategory ? [{ value: NEW_CATEGORY_VALUE, label: t('catalog.newCategoryOption') }, ...categories] : categories
            }
            placeholder={t('catalog.selectCategory')}
            clearLabel={t('catalog.selectCategory')}
            value={values.categoryId}
            onChange={(categoryId) => (categoryId === NEW_CATEGORY_VALUE ? setAdding(true) : fill({ categoryId }))}
          />
        </Field>
        <Field label={t('catalog.soldBy')}>
          <Select
            options={[
              { value: 'each', text: t('catalog.each') },
              { value: 'weight', text: t('catalog.weightVolume') },
            ]}
            value={values.byWeight ? 'weight' : 'each'}
            onChange={(soldBy) => fill({ byWeight: soldBy === 'weight' })}
          />
        </Field>
      </div>
      {isAdding && (
        <NewCategoryDialog
          onClose={() => setAdding(false)}
          onCreated={(category) => {
            setAdding(false);
            onNewCategory(category);
          }}
        />
      )}
    </Sheet>
  );
}
