import { useMemo } from 'react';
import { ControlledToast } from '../../kit/over/ControlledToast.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Told } from './desk/reasons.ts';

export function DoneToast({ done, onClose }: { readonly done: Told | null; readonly onClose: () => void }) {
  const { t } = useLanguage();
  const toast = useMemo(() => done && { type: 'success', message: t(done.key, done.values) }, [done, t]);
  return <ControlledToast toast={toast} onClose={onClose} />;
}
