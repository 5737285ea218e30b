import { UndoToast, type UndoToastProps } from '../../../kit/over/UndoToast.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import { UNDO_WINDOW_MS } from '../cart/cartBill.ts';

/** Brings back the line that was taken off last. */
export function UndoRemoveToast(place: Pick<UndoToastProps, 'inPlace'>) {
  const { t } = useLanguage();
  const { undoLine, undoRemove, clearUndo } = useCart();
  if (!undoLine) return null;
  return (
    <UndoToast
      {...place}
      of={undoLine}
      message={t('billing.undoRemoved', { name: undoLine.line.name })}
      undo={t('billing.undo')}
      onUndo={undoRemove}
      onClose={clearUndo}
      duration={UNDO_WINDOW_MS}
    />
  );
}
