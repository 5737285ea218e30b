import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { Refusal } from './routes/guards.ts';
import type { ScreenProps } from './screenProps.ts';

/** Somebody lacks the right to a screen. He stays in the frame from which he can go elsewhere. */
export function Refused({ reason }: ScreenProps & { readonly reason: Refusal }) {
  const { t } = useLanguage();
  return <ErrorAlert>{t(reason)}</ErrorAlert>;
}
