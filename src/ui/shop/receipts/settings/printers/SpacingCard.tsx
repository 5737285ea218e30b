import { useSaid } from '../../../../base/useSaid.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { Slider } from '../../../../kit/choices/Slider.tsx';
import { ReadOnly } from '../../../../kit/data/ReadOnly.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MARGINS, type PrintersDesk, type PrintersView, WIDEST_MARGIN } from './printersDesk.ts';

export interface SpacingCardProps {
  readonly desk: PrintersDesk;
  readonly view: PrintersView;
  readonly mayEdit: boolean;
}

const NAMES = {
  paddingTop: 'receipt.top',
  paddingBottom: 'receipt.bottom',
  paddingLeft: 'receipt.left',
  paddingRight: 'receipt.right',
} as const;

/** The margins and the line spacing of every receipt of the business. */
export function SpacingCard({ desk, view, mayEdit }: SpacingCardProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { settings, margins, isSpacingChanged, isSaving, problem } = view;
  return (
    <ReadOnly on={!mayEdit} note={t('settingsScreens.wholeBusinessLocked')}>
      <Sheet title={t('settingsScreens.wholeBusinessTitle')} note={mayEdit && t('settingsScreens.wholeBusinessHelp')} flush>
        <fieldset className="margins">
          <legend>{t('receipt.spacingLayout')}</legend>
          {MARGINS.map((name) => (
            <Field key={name} label={t(NAMES[name])}>
              <NumberInput
                kind="measure"
                unit="mm"
                step={0.5}
                min={0}
                max={WIDEST_MARGIN}
                value={margins[name]}
                onChange={(text) => desk.typeMargin(name, text)}
                onBlur={desk.settleMargins}
              />
            </Field>
          ))}
        </fieldset>
        <SettingsRow label={t('receipt.lineSpacing')}>
          <Slider
            min={0.8}
            max={2}
            step={0.1}
            value={settings.lineSpacing}
            text={`${settings.lineSpacing}x`}
            onChange={desk.tryLineSpacing}
          />
        </SettingsRow>
        {problem !== null && (
          <div className="typed">
            <ErrorAlert>{say(problem)}</ErrorAlert>
          </div>
        )}
        {mayEdit && (
          <div className="act-row">
            <Button
              kind={isSpacingChanged ? 'next' : 'raised'}
              size="form"
              disabled={!isSpacingChanged && !isSaving}
              busy={isSaving}
              busyText={t('receipt.saving')}
              onClick={() => void desk.saveSpacing()}
            >
              {t('settingsScreens.saveSpacing')}
            </Button>
          </div>
        )}
      </Sheet>
    </ReadOnly>
  );
}
