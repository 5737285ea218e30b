import type { StorePreview } from '../../../../rules/shop/online/store/storePreview.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { TvCardProps } from './LookCard.tsx';
import { tickCategory } from './tvMenuDesk.ts';

const LONGEST_MESSAGE = 120; // letters, as many as fit on the line

export function ProductsCard({ tv, onEdit, categories }: TvCardProps & Pick<StorePreview, 'categories'>) {
  const { t } = useLanguage();
  const all = categories.map(({ categoryId }) => categoryId);
  return (
    <Sheet title={t('tvMenu.products')} flush>
      <SettingsRow label={t('tvMenu.soldOut')}>
        <SegmentedChoice
          label={t('tvMenu.soldOut')}
          value={tv.skipSoldOut ? 'skip' : 'show'}
          onChange={(chosen) => onEdit({ skipSoldOut: chosen === 'skip' })}
          options={[
            { value: 'skip', text: t('tvMenu.skipThem') },
            { value: 'show', text: t('tvMenu.showSoldOut') },
          ]}
        />
      </SettingsRow>
      <SettingsRow label={t('tvMenu.noPhoto')}>
        <SegmentedChoice
          label={t('tvMenu.noPhoto')}
          value={tv.skipNoPhoto ? 'skip' : 'show'}
          onChange={(chosen) => onEdit({ skipNoPhoto: chosen === 'skip' })}
          options={[
            { value: 'show', text: t('tvMenu.nameCard') },
            { value: 'skip', text: t('tvMenu.skipThem') },
          ]}
        />
      </SettingsRow>
      <div className="more-lines">
        <fieldset>
          <legend>{t('tvMenu.categories')}</legend>
          {categories.length === 0 && <p className="hint">{t('tvMenu.noCategories')}</p>}
          {categories.map(({ categoryId, name }) => (
            <Checkbox
              key={categoryId}
              checked={!tv.categoryIds?.length || tv.categoryIds.includes(categoryId)}
              onChange={() => onEdit({ categoryIds: tickCategory(tv.categoryIds, all, categoryId) })}
            >
              <bdi>{name}</bdi>
            </Checkbox>
          ))}
        </fieldset>
        <Field label={t('tvMenu.message')}>
          <TextInput
            dir="auto"
            maxLength={LONGEST_MESSAGE}
            placeholder={t('tvMenu.messagePlaceholder')}
            value={tv.message}
            onChange={(message) => onEdit({ message })}
          />
        </Field>
      </div>
    </Sheet>
  );
}
