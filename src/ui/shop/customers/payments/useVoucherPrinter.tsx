import { useMemo } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { taxNumberLabel } from '../../../locales/taxWording.ts';
import { usePrintWindow } from '../../../printing/usePrintWindow.tsx';
import { type VoucherBusiness, VoucherPaper } from './VoucherPaper.tsx';
import css from './voucher.css?inline';
import { type VoucherEntry, voucherTexts } from './voucherTexts.ts';

export interface PaymentVoucher extends VoucherEntry {
  readonly business: VoucherBusiness;
}

export interface VoucherPrinter {
  /** Prints the voucher of one entry. Returns false when the browser refused the print window; the caller then says so. */
  printPaymentVoucher(voucher: PaymentVoucher): boolean;
}

const RUPEE = /^(?:₹|Rs)/;

export function useVoucherPrinter(): VoucherPrinter {
  const { money, dates, taxWord } = useShop();
  const openPrintWindow = usePrintWindow();
  return useMemo(
    () => ({
      printPaymentVoucher({ business, ...voucher }) {
        const opened = openPrintWindow(520, 760);
        if (!opened) return false;
        const texts = voucherTexts(voucher, {
          formatMoney: money.formatMoney,
          formatDay: dates.formatDateText,
          isRupee: RUPEE.test(money.currencySymbol()),
        });
        opened.print({
          title: `Receipt ${voucher.entry.serverId ?? ''}`,
          css,
          lang: 'en',
          dir: 'ltr',
          body: <VoucherPaper business={business} texts={texts} taxNumberLabel={taxNumberLabel(taxWord.getTaxMode())} />,
        });
        return true;
      },
    }),
    [openPrintWindow, money, dates, taxWord],
  );
}
