import type { Modifier } from '../../../../../rules/shop/products/optionRecords.ts';
import { recordKeyOf } from '../../../../../rules/shop/recordKey.ts';
import { useMoney, useShop } from '../../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { AdminLayout } from '../../../../frame/AdminLayout.tsx';
import { AddButton } from '../../../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../../../frame/lists/DeleteQuestion.tsx';
import type { OfficeProps } from '../../../../frame/lists/officeProps.ts';
import { RowButtons } from '../../../../frame/lists/RowButtons.tsx';
import { useListNews } from '../../../../frame/lists/useListNews.tsx';
import { useRights } from '../../../../frame/lists/useRights.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MODIFIER } from '../kinds/modifierKind.ts';
import { createOptionListDesk } from '../optionDesks.ts';
import { OptionCards } from '../parts/OptionCards.tsx';

/** The groups of add-ons that guests can have with a dish. */
export default function ModifierList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { formatMoney } = useMoney();
  const may = useRights('MODIFIER');
  const [desk, view] = useDesk(() => createOptionListDesk(MODIFIER, shop));
  useListNews(desk);
  const edit = (modifier: Modifier) => onNavigate(ScreenId.MODIFIER_FORM, { modifier });
  const card = (row: Modifier) => (
    <article className="modifierGroup">
      <h2>
        <bdi>{row.name}</bdi>
      </h2>
      {row.items ? (
        <ul>
          {row.items.map((item) => (
            <li key={recordKeyOf(item)}>
              <bdi>{item.name}</bdi>
              <Money amount={formatMoney(item.price)} />
            </li>
          ))}
        </ul>
      ) : (
        <p>{t('catalog.noItems')}</p>
      )}
      <RowButtons row={row} onEdit={may.edit ? edit : null} onDelete={may.remove ? desk.ask : null} />
    </article>
  );
  return (
    <AdminLayout
      currentScreen={ScreenId.MODIFIERS}
      title={t('catalog.modifiers')}
      actions={
        may.create && (
          <AddButton view={view} text={t('catalog.addModifierButton')} onAdd={() => onNavigate(ScreenId.MODIFIER_FORM)} />
        )
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <OptionCards
        desk={desk}
        view={view}
        searchLabel={t('catalog.searchModifiers')}
        countText={(count) => t('catalog.modifiersCount', { count })}
        greyCards={6}
        noneFound={t('catalog.noMatch')}
        noneYet={t('catalog.noModifiersYet')}
        card={card}
      />
      <DeleteQuestion desk={desk} view={view} title={t('catalog.deleteModifier')}>
        {({ name }) => (
          <>
            {t('common.delete')} <b dir="auto">{name}</b> {t('catalog.andAllItsItems')}
          </>
        )}
      </DeleteQuestion>
    </AdminLayout>
  );
}
