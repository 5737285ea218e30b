import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useCloseAfter } from '../../../kit/over/useCloseAfter.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface CopyButtonProps {
  readonly text: string;
  readonly label: string;
  readonly onCopied: () => void;
}

const COPIED_MS = 1_800;

export function CopyButton({ text, label, onCopied }: CopyButtonProps) {
  const { t } = useLanguage();
  const { log } = useShop();
  const [copied, setCopied] = useState<object | null>(null); // a new object each time, so that the time starts again
  useCloseAfter(copied, () => setCopied(null), COPIED_MS);
  async function copy() {
    try {
      await navigator.clipboard.writeText(text);
      setCopied({});
      onCopied();
    } catch (error) {
      log('share.notCopied', { error: String(error) });
    }
  }
  return (
    <Button kind="outline" size="form" onClick={() => void copy()}>
      {copied ? t('share.copied') : label}
    </Button>
  );
}
