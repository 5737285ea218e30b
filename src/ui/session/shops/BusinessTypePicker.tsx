import { useEffect, useState } from 'react';
import type { BusinessType } from '../../base/api/account.ts';
import { useCalls } from '../../base/ShopProvider.tsx';
import { RESTAURANT } from '../../base/settings/businessSettings.ts';
import { PickBox } from '../../kit/choices/lists/PickBox.tsx';
import { matchingOptions } from '../../kit/choices/lists/searchList.ts';
import { SearchList } from '../../kit/choices/SearchList.tsx';
import type { FieldSize } from '../../kit/fields/FieldBox.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface BusinessTypePickerProps {
  /** Null while none is chosen. */
  readonly value: number | null;
  readonly onChange: (typeId: number) => void;
  readonly size?: FieldSize;
  readonly disabled?: boolean;
}

/** Chooses the type of a shop. For a restaurant, a note says that it gets tables. Has to be used within a `Field`. */
export function BusinessTypePicker({ value, onChange, size, disabled }: BusinessTypePickerProps) {
  const { t } = useLanguage();
  const { account } = useCalls();
  const [open, setOpen] = useState(false);
  const [types, setTypes] = useState<readonly BusinessType[]>([]);
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    account.loadBusinessTypes().then(setTypes, () => setFailed(true));
  }, [account]);

  const options = types.map(({ id, name }) => ({ value: String(id), label: name }));
  const known = types.find(({ id }) => id === value);
  const unknown = value === null || types.length === 0 ? null : t('settings.businessTypeUnknown', { id: value });
  const choose = (id: string) => {
    setOpen(false);
    if (Number(id) !== value) onChange(Number(id));
  };
  return (
    <>
      <PickBox
        open={open}
        onOpen={setOpen}
        chosen={known?.name ?? unknown}
        placeholder={t('settings.businessTypeChoose')}
        size={size}
        disabled={disabled}
      >
        <SearchList
          find={(search) => matchingOptions(options, search)}
          chosen={String(value ?? '')}
          onChoose={(option) => choose(option.value)}
          searchPlaceholder={t('settings.businessTypeSearch')}
          clearLabel={t('settings.businessTypeClearSearch')}
          nothingFound={t(failed ? 'settings.businessTypeLoadFailed' : 'settings.businessTypeNoMatch')}
        />
      </PickBox>
      {failed ? (
        <p className="bad s">{t('settings.businessTypeLoadFailed')}</p>
      ) : (
        <p className="muted s">{t(value === RESTAURANT ? 'settings.businessTypeTablesOn' : 'settings.businessTypeTablesOff')}</p>
      )}
    </>
  );
}
