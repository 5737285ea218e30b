import type { KeyboardEvent } from 'react';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { useNoScan } from '../../../../kit/fields/useNoScan.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

export interface TitleFieldProps {
  readonly title: string;
  readonly onType: (title: string) => void;
  /** Enter, or the field is left. */
  readonly onKeep: () => void;
  readonly onLeave: () => void;
}

const TITLE_LENGTH = 50;

export function TitleField({ title, onType, onKeep, onLeave }: TitleFieldProps) {
  const { t } = useLanguage();
  const isScan = useNoScan(title, onType);
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    if (isScan(event)) return;
    const isEnter = event.key === 'Enter' && !event.nativeEvent.isComposing;
    if (!isEnter && event.key !== 'Escape') return;
    event.preventDefault(); // else the same key would press the button that gets the focus, or leave the screen
    if (isEnter) onKeep();
    else onLeave();
  };
  return (
    <TextInput
      autoFocus
      size="form"
      aria-label={t('billing.orderTitleOptional')}
      maxLength={TITLE_LENGTH}
      value={title}
      onChange={onType}
      onKeyDown={press}
      onFocus={({ target }) => target.select()}
      onBlur={onKeep}
    />
  );
}
