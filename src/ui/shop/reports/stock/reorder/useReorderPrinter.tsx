import { useCallback } from 'react';
import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { usePrintWindow } from '../../../../printing/usePrintWindow.tsx';
import css from './reorderPaper.css?inline';
import { costText, quantityWithUnit, totalLine } from './reorderTexts.ts';

const [WIDTH, HEIGHT] = [720, 900];

/** The list on paper, for whoever goes and buys. */
export function useReorderPrinter(): (reply: ReorderReply) => void {
  const { money, dates, log } = useShop();
  const openPrintWindow = usePrintWindow();
  const { t, lang, dir } = useLanguage();
  return useCallback(
    (reply) => {
      const opened = openPrintWindow(WIDTH, HEIGHT);
      if (!opened) return log('reports.noPrintWindow', {});
      const { items, canSeeCost } = reply;
      const total = totalLine(t, reply);
      opened.print({
        title: reorderText(t, 'title'),
        css,
        lang,
        dir,
        body: (
          <>
            <h1>{reorderText(t, 'title')}</h1>
            <p>{dates.formatDate(dates.todayKey())}</p>
            <table>
              <thead>
                <tr>
                  <th>{reorderText(t, 'colItem')}</th>
                  <th>{reorderText(t, 'colStock')}</th>
                  <th>{reorderText(t, 'colBuy')}</th>
                  {canSeeCost && <th>{reorderText(t, 'colCost')}</th>}
                </tr>
              </thead>
              <tbody>
                {items.map((item) => (
                  <tr key={item.productId}>
                    <td dir="auto">{item.title}</td>
                    <td>
                      <bdi>{quantityWithUnit(item.stock, item)}</bdi>
                    </td>
                    <td>
                      <b>
                        <bdi>{quantityWithUnit(item.suggestQty, item)}</bdi>
                      </b>
                    </td>
                    {canSeeCost && (
                      <td>
                        <bdi>{costText(item, money.formatMoney)}</bdi>
                      </td>
                    )}
                  </tr>
                ))}
              </tbody>
            </table>
            {total !== null && (
              <p>
                <b>{total}</b>
              </p>
            )}
          </>
        ),
      });
    },
    [openPrintWindow, money, dates, log, t, lang, dir],
  );
}
