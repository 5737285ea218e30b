import { FileSpreadsheet, FileText } from 'lucide-react';
import { ExportType } from '../../../base/api/reports.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ReportDesk, ReportView } from './reportDesk.ts';

export interface ReportExportsProps {
  readonly desk: ReportDesk;
  readonly view: ReportView;
  /** The number of rows in the table; null for a report without a table. */
  readonly count: number | null;
}

/** The server makes the files, of the dates and filters that are picked now. */
export function ReportExports({ desk, view: { isExporting }, count }: ReportExportsProps) {
  const { t } = useLanguage();
  return (
    <Toolbar>
      <Button kind="outline" size="form" disabled={isExporting} onClick={() => void desk.exportAs(ExportType.EXCEL)}>
        <FileSpreadsheet />
        {t('reports.exportExcel')}
      </Button>
      <Button kind="outline" size="form" disabled={isExporting} onClick={() => void desk.exportAs(ExportType.PDF)}>
        <FileText />
        {t('reports.exportPdf')}
      </Button>
      {count !== null && <span>{t('reports.totalRecords', { count })}</span>}
    </Toolbar>
  );
}
