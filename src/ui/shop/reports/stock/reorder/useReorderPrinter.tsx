import { useCallback } from 'react';
import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { usePrintWindow } from '../../../../printing/usePrintWindow.tsx';
import { ReorderPaper } from './ReorderPaper.tsx';
import css from './reorderPaper.css?inline';

const [WIDTH, HEIGHT] = [720, 900];

/** Prints the list for the person who goes and buys. */
export function useReorderPrinter(): (reply: ReorderReply) => void {
  const { money, dates, log } = useShop();
  const openPrintWindow = usePrintWindow();
  const { t, lang, dir } = useLanguage();
  return useCallback(
    (reply) => {
      const opened = openPrintWindow(WIDTH, HEIGHT);
      if (!opened) return log('reports.noPrintWindow', {});
      const day = dates.formatDate(dates.todayKey());
      opened.print({
        title: reorderText(t, 'title'),
        css,
        lang,
        dir,
        body: <ReorderPaper reply={reply} day={day} t={t} formatMoney={money.formatMoneyGrouped} />,
      });
    },
    [openPrintWindow, money, dates, log, t, lang, dir],
  );
}
