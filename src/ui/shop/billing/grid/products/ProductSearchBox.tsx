import type { KeyboardEvent, Ref } from 'react';
import { enteredIn, scannedIn } from '../../../../kit/base/burst.ts';
import { SearchInput } from '../../../../kit/fields/SearchInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

export interface ProductSearchBoxProps {
  readonly searchQuery: string;
  readonly onSearchChange: (text: string) => void;
  /** `scanned`: the end of the text that came from a scanner, empty when there is none. */
  readonly onEnter?: (text: string, scanned: string) => void;
  /** Called before Tab moves the focus to the products: the ones that match have to be there by then. */
  readonly onTab?: () => void;
  readonly ref?: Ref<HTMLInputElement>;
}

export function ProductSearchBox({ searchQuery, onSearchChange, onEnter, onTab, ref }: ProductSearchBoxProps) {
  const { t } = useLanguage();
  const hear = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === 'Tab') onTab?.();
    if (event.key !== 'Enter' || !onEnter) return;
    event.preventDefault();
    const text = enteredIn(event.currentTarget, event.nativeEvent); // a scanner may be faster than the next render
    if (!event.repeat) onEnter(text, scannedIn(event.nativeEvent));
  };
  return (
    <SearchInput
      label={t('billing.searchProducts')}
      placeholder={t('billing.searchProducts')}
      clearLabel={t('billing.clear')}
      shortcut="F2"
      size="till"
      value={searchQuery}
      onChange={onSearchChange}
      onKeyDown={hear}
      ref={ref}
    />
  );
}
