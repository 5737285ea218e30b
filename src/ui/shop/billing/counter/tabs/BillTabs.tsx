import { classNames } from '../../../../kit/base/classNames.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { KeyHint } from '../../../../kit/buttons/KeyHint.tsx';
import { Count } from '../../../../kit/says/Count.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type CounterTabsView, MAX_COUNTER_TABS } from './counterTabs.ts';

export interface BillTabsProps {
  readonly view: CounterTabsView;
  /** Of the bill on the screen. */
  readonly lineCount: number;
  readonly keepsBills: boolean;
  readonly onSwitch: (id: number) => void;
  readonly onClose: (id: number) => void;
  readonly onOpen: () => void;
}

/** The open bills, one tab for each customer who is being served. */
export function BillTabs({ view, lineCount, keepsBills, onSwitch, onClose, onOpen }: BillTabsProps) {
  const { t } = useLanguage();
  const { tabs, activeTab, lineCounts } = view;
  if (!keepsBills && tabs.length === 1) return null;
  return (
    <nav className="bills">
      {tabs.map(({ id, num }) => (
        <div key={id} className={classNames('bill', id === activeTab && 'on')} data-passing>
          <button type="button" aria-current={id === activeTab || undefined} onClick={() => onSwitch(id)}>
            {t('counter.billLabel', { num })}
            <Count count={id === activeTab ? lineCount : (lineCounts[id] ?? 0)} />
            <KeyHint keys={`CTRL+${num}`} />
          </button>
          {tabs.length > 1 && <CloseButton onClick={() => onClose(id)} />}
        </div>
      ))}
      {keepsBills && tabs.length < MAX_COUNTER_TABS && (
        <Button kind="text" shortcut="F11" onClick={onOpen}>
          {t('counter.holdBillCreate')}
        </Button>
      )}
    </nav>
  );
}
