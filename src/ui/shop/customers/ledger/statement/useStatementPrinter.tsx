import { useMemo } from 'react';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { buildLedgerTimeline, type LedgerTimelineRow } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { taxNumberLabel } from '../../../../locales/taxWording.ts';
import { usePrintWindow } from '../../../../printing/usePrintWindow.tsx';
import { type Account, accountForPaper, type ReadAccount } from './account.ts';
import { StatementPaper } from './StatementPaper.tsx';
import css from './statement.css?inline';
import { type StatementPeriod, statementPeriod } from './statement.ts';
import { type StatementBusiness, statementTexts } from './statementTexts.ts';

export interface LedgerStatement extends StatementPeriod {
  readonly customer: Customer;
  /** The account as the screen shows it. */
  readonly shown: Account;
  /** Reads the account again. */
  readonly load?: ReadAccount | undefined;
  readonly business?: StatementBusiness | undefined;
  /** Describes an entry in words; the chat hands this function over with its request for a statement. */
  readonly describe: (row: LedgerTimelineRow) => string;
}

export interface StatementPrinter {
  /** Resolves to false when the browser refused the print window; the caller then says so. */
  printLedgerStatement(statement: LedgerStatement): Promise<boolean>;
}

const WIDTH = 820;
const HEIGHT = 900;

export function useStatementPrinter(): StatementPrinter {
  const { money, dates, taxWord, timers, log } = useShop();
  const { t, lang, dir } = useLanguage();
  const openPrintWindow = usePrintWindow();
  return useMemo(
    () => ({
      async printLedgerStatement({ customer, shown, load, business, describe, ...period }) {
        const opened = openPrintWindow(WIDTH, HEIGHT); // at once: the browser allows a window only right after a press
        if (!opened) return false;
        const { entries, totalBalance } = await accountForPaper(shown, load, { timers, log });
        if (opened.isClosed()) return true;
        const decimals = money.getMoneyDecimals();
        const timeline = buildLedgerTimeline(entries, totalBalance, { toDateKey: dates.toDateKey, decimals });
        const statement = statementPeriod(timeline, -totalBalance, decimals, period);
        const texts = statementTexts(
          { ...statement, ...period, customer, business },
          { t, describe, formatMoney: money.formatMoneyGrouped, taxNumberLabel: taxNumberLabel(taxWord.getTaxMode()) },
        );
        opened.print({ title: texts.title, css, lang, dir, body: <StatementPaper texts={texts} /> });
        return true;
      },
    }),
    [openPrintWindow, money, dates, taxWord, timers, log, t, lang, dir],
  );
}
