// Imports a shop's old list of customers from a file. The dialog starts afresh each time it is opened.

import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { FileStep } from './FileStep.tsx';
import { createImportDesk } from './importDesk.ts';
import { IMPORT_LIMITS, importRowCounts } from './importRows.ts';
import { PreviewStep } from './PreviewStep.tsx';
import { SavedStep } from './SavedStep.tsx';
import './import.css';

export interface CustomerImportDialogProps {
  readonly show: boolean;
  readonly onClose: () => void;
  /** Called after the dialog has closed, if any customer was added. */
  readonly onDone: (added: number) => void;
}

/** The pressed button disappears with its step and takes the focus with it, so the last button that can be pressed gets it. */
const takeFocus = (button: HTMLButtonElement | null) => button?.focus();

export function CustomerImportDialog({ show, ...rest }: CustomerImportDialogProps) {
  return show && <OpenImport {...rest} />;
}

function OpenImport({ onClose, onDone }: Omit<CustomerImportDialogProps, 'show'>) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, view] = useDesk(() => createImportDesk(shop));
  const { step, isBusy, problem, preview, saved, added } = view;
  const { ok } = importRowCounts(preview.rows);
  const [isAgain, setAgain] = useState(false);
  const startAgain = () => {
    setAgain(true);
    desk.startAgain();
  };
  const close = () => {
    onClose();
    if (added > 0) onDone(added);
  };

  const buttons = {
    upload: (
      <Button {...(isAgain && { ref: takeFocus })} kind="outline" disabled={isBusy} onClick={close}>
        {t('common.cancel')}
      </Button>
    ),
    preview: (
      <>
        <Button ref={takeFocus} kind="outline" disabled={isBusy} onClick={startAgain}>
          {t('customerImport.chooseAnother')}
        </Button>
        <Button
          ref={takeFocus}
          kind="next"
          disabled={ok === 0}
          busy={isBusy}
          busyText={t('customerImport.saving')}
          onClick={() => void desk.save()}
        >
          {t('customerImport.saveN', { count: ok })}
        </Button>
      </>
    ),
    done: (
      <>
        <Button kind="outline" onClick={startAgain}>
          {t('customerImport.importAnother')}
        </Button>
        <Button kind="next" onClick={close}>
          {t('customerImport.done')}
        </Button>
      </>
    ),
  };

  return (
    <Dialog
      open
      className="customerImport"
      width={step === 'preview' ? 'wide' : 'medium'}
      busy={isBusy}
      onClose={close}
      title={t('customerImport.title')}
      footer={buttons[step]}
    >
      {problem !== null && <ErrorAlert>{typeof problem === 'object' ? problem.words : t(problem, IMPORT_LIMITS)}</ErrorAlert>}
      {step === 'upload' && <FileStep isBusy={isBusy} onFile={(file) => void desk.choose(file)} />}
      {step === 'preview' && <PreviewStep view={view} onFilter={desk.filter} />}
      {step === 'done' && <SavedStep preview={preview} saved={saved} />}
    </Dialog>
  );
}
