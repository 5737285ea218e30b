import type { DesktopBridge } from '../../../../../contracts/desktopBridge.ts';
import { DESKTOP_PRINT_ACTIONS, printerChoiceModel, printResultText } from '../../../../base/print/printClient.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useDesktopText } from '../../../../base/useDesktopText.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { createPrinterCardDesk, type PrinterCardView } from './printerCardDesk.ts';

const LOADING = 'loading';

/** The printer for the receipts of this computer. */
export function PrinterCard({ bridge }: { readonly bridge: DesktopBridge }) {
  const { lang, say } = useDesktopText();
  const [desk, { status, busyWith, note }] = useDesk(() => createPrinterCardDesk(bridge));
  const { value, options } = status
    ? printerChoiceModel(status)
    : { value: LOADING, options: [{ value: LOADING, key: 'desktop.printerLoading' } as const] };
  const said = note && printResultText(lang, note.reply, note.doneKey);
  // The pressed button is busy, not disabled, so that it keeps the focus.
  const at = (id: PrinterCardView['busyWith']) => ({ busy: busyWith === id, disabled: busyWith !== null && busyWith !== id });

  return (
    <Sheet title={say('desktop.printerCardTitle')} note={say('desktop.printerCardHelp')} flush>
      <SettingsRow label={say('desktop.printerChoose')}>
        <span className="whole-line">
          <Select
            options={options.map((option) => ({
              value: option.value,
              text: 'key' in option ? say(option.key) : option.label,
              disabled: 'disabled' in option,
            }))}
            value={value}
            onChange={(choice) => void desk.choose(choice)}
            disabled={status === null || at('choice').disabled}
          />
        </span>
      </SettingsRow>
      <div className="tries">
        {DESKTOP_PRINT_ACTIONS.map((button) => (
          <Button key={button.id} kind="outline" size="form" {...at(button.id)} onClick={() => void desk.press(button)}>
            {say(button.labelKey)}
          </Button>
        ))}
        <p role="status" className={said?.ok ? 'good' : 'bad'}>
          {said?.text}
        </p>
      </div>
      <div className="act-row">
        <p>{say('desktop.printerNetworkHelp')}</p>
        <Button kind="outline" size="form" {...at('file')} onClick={() => void desk.openFile()}>
          {say('desktop.printerSettingsFile')}
        </Button>
      </div>
    </Sheet>
  );
}
