import { type ReactNode, useEffect, useRef } from 'react';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog, type DialogProps } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Editor } from './desk/editor.ts';
import type { FormDesk } from './desk/formDesk.ts';
import './lists.css';

/** What the fields of a form are given. */
export interface FormFields<Form> {
  readonly form: Form;
  readonly fill: (answers: Partial<Form>) => void;
  readonly isWrong: (field: string) => boolean;
  /** It is being saved. */
  readonly busy: boolean;
}

export interface FormDialogProps<Row, Form> extends Pick<DialogProps, 'width' | 'className' | 'busy'> {
  readonly editor: Editor<Row, Form>;
  readonly form: FormDesk<Row, Form>;
  readonly saving: boolean;
  readonly title: string;
  /** What the button says; else that the row is created or updated. */
  readonly saveText?: string;
  readonly busyText?: string;
  readonly children: (fields: FormFields<Form>) => ReactNode;
}

/** Closed while it is being saved, the list tells how it ended. */
export function FormDialog<Row, Form>(props: FormDialogProps<Row, Form>) {
  const { editor, form, saving, title, saveText, busyText, children, ...dialog } = props;
  const { t } = useLanguage();
  const [desk, view] = useDesk(() => form);
  const say = useSaid();
  const why = useRef<HTMLDivElement>(null);
  const { reasons } = view;
  useEffect(() => {
    if (reasons.length > 0) why.current?.scrollIntoView({ block: 'nearest' }); // a long form was refused from its end
  }, [reasons]);
  return (
    <Dialog
      {...dialog}
      open
      title={title}
      onClose={editor.close}
      onSubmit={() => void editor.save()}
      footer={
        <>
          <Button kind="outline" disabled={saving} onClick={editor.close}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" kind="next" busy={saving} busyText={busyText ?? t('catalog.saving')}>
            {saveText ?? t(form.edited ? 'catalog.update' : 'catalog.create')}
          </Button>
        </>
      }
    >
      <div className="formFields">
        {reasons.length > 0 && (
          <div className="why" ref={why}>
            <ErrorAlert>{say(...reasons)}</ErrorAlert>
          </div>
        )}
        {children({
          form: view.form,
          fill: desk.fill,
          isWrong: (field) => view.wrong.includes(field),
          busy: view.busy,
        })}
      </div>
    </Dialog>
  );
}
