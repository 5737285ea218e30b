import { Printer } from 'lucide-react';
import type { Said } from '../../../../base/said.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { SampleReceipt } from './useSampleReceipt.tsx';

export interface TestPrintButtonProps {
  readonly sample: Pick<SampleReceipt, 'isPrinting' | 'print'>;
  readonly onProblem: (why: Said) => void;
}

export function TestPrintButton({ sample: { isPrinting, print }, onProblem }: TestPrintButtonProps) {
  const { t } = useLanguage();
  async function test() {
    const problem = await print();
    if (problem !== null) onProblem({ words: problem });
  }
  return (
    <Button kind="outline" size="form" busy={isPrinting} busyText={t('receipt.printing')} onClick={() => void test()}>
      <Printer />
      {t('receipt.testPrint')}
    </Button>
  );
}
