import { CircleHelp, Download, EllipsisVertical, Mail, Printer, Undo2, UserRound } from 'lucide-react';
import { type ReactElement, useCallback, useState } from 'react';
import { Button } from '../kit/buttons/Button.tsx';
import { IconButton } from '../kit/buttons/IconButton.tsx';
import { Tooltip } from '../kit/buttons/Tooltip.tsx';
import { Field } from '../kit/fields/Field.tsx';
import { TextInput } from '../kit/fields/TextInput.tsx';
import { ConfirmDialog } from '../kit/over/ConfirmDialog.tsx';
import { ControlledToast } from '../kit/over/ControlledToast.tsx';
import { Dialog } from '../kit/over/Dialog.tsx';
import { Drawer } from '../kit/over/Drawer.tsx';
import { Menu } from '../kit/over/Menu.tsx';
import { OverlayLoader } from '../kit/over/OverlayLoader.tsx';
import { Popover } from '../kit/over/Popover.tsx';
import { SharedMenu } from '../kit/over/SharedMenu.tsx';
import { ToastProvider, useToast } from '../kit/over/ToastProvider.tsx';
import { UndoToast } from '../kit/over/UndoToast.tsx';
import { Example } from './Example.tsx';
import type { SectionProps } from './samples.ts';
import { overTexts } from './texts/overTexts.ts';

type Texts = (typeof overTexts)['en'];

export function OverSection({ texts }: SectionProps) {
  const t = texts(overTexts);
  return (
    <ToastProvider>
      <Example name="Dialog">
        <Opens text={t.orderTitle}>{(open, close) => <TitleDialog t={t} open={open} close={close} />}</Opens>
      </Example>
      <Example name="ConfirmDialog">
        <Opens text={t.discard}>{(open, close) => <Discard t={t} open={open} close={close} />}</Opens>
      </Example>
      <Example name="Drawer">
        <Opens text={t.addCustomer}>{(open, close) => <CustomerDrawer t={t} open={open} close={close} />}</Opens>
      </Example>
      <Example name="Menu">
        <MenuExample t={t} />
      </Example>
      <Example name="SharedMenu">
        <SharedMenuExample t={t} />
      </Example>
      <Example name="Popover">
        <Explains t={t} />
      </Example>
      <Example name="Tooltip">
        <IconButton label={t.changeCustomer} shortcut="F4">
          <UserRound />
        </IconButton>
        <Tooltip text={t.loyalty}>
          <Button kind="text">123</Button>
        </Tooltip>
      </Example>
      <Example name="Toast">
        <ToastButtons t={t} />
      </Example>
      <Example name="OverlayLoader" width={460}>
        <Loads t={t} />
        <Loads t={t} text={t.creating} />
      </Example>
    </ToastProvider>
  );
}

interface OpenProps {
  readonly t: Texts;
  readonly open: boolean;
  readonly close: () => void;
}

function Opens({
  text,
  children,
}: {
  readonly text: string;
  readonly children: (open: boolean, close: () => void) => ReactElement;
}) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button kind="outline" aria-haspopup="dialog" onClick={() => setOpen(true)}>
        {text}
      </Button>
      {children(open, () => setOpen(false))}
    </>
  );
}

function Explains({ t }: { readonly t: Texts }) {
  const trigger = (
    <IconButton label={t.netSales}>
      <CircleHelp />
    </IconButton>
  );
  return (
    <Popover title={t.netSales} trigger={trigger}>
      {t.netSalesMeans}
    </Popover>
  );
}

function TitleDialog({ t, open, close }: OpenProps) {
  const [asking, setAsking] = useState(false);
  const [title, setTitle] = useState<string>(t.table);
  const buttons = (
    <>
      <Button kind="outline" onClick={() => setAsking(true)}>
        {t.discard}
      </Button>
      <Button kind="next" type="submit">
        {t.save}
      </Button>
    </>
  );
  return (
    <Dialog
      open={open}
      onClose={close}
      onSubmit={close}
      title={t.orderTitle}
      tools={
        <IconButton label={t.printReceipt}>
          <Printer />
        </IconButton>
      }
      footer={buttons}
    >
      <Field label={t.orderTitleOptional}>
        <TextInput value={title} onChange={setTitle} after={<Explains t={t} />} />
      </Field>
      <Discard t={t} open={asking} close={() => setAsking(false)} />
    </Dialog>
  );
}

const WORK_MS = 3_000;

function Discard({ t, open, close }: OpenProps) {
  const [busy, setBusy] = useState(false);
  const discard = () => {
    setBusy(true);
    setTimeout(() => {
      setBusy(false);
      close();
    }, WORK_MS);
  };
  return (
    <ConfirmDialog
      open={open}
      onClose={close}
      onConfirm={discard}
      busy={busy}
      busyText={t.pleaseWait}
      title={t.discard}
      confirm={t.discard}
      cancel={t.cancel}
    >
      {t.discardQuestion}
    </ConfirmDialog>
  );
}

function CustomerDrawer({ t, open, close }: OpenProps) {
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>({});
  const buttons = (
    <>
      <Button kind="outline" onClick={close}>
        {t.cancel}
      </Button>
      <Button kind="next" type="submit">
        {t.create}
      </Button>
    </>
  );
  return (
    <Drawer open={open} onClose={close} onSubmit={close} title={t.addCustomer} footer={buttons}>
      {[t.name, t.email].map((name) => (
        <Field key={name} label={name}>
          <TextInput size="form" value={typed[name] ?? ''} onChange={(text) => setTyped({ ...typed, [name]: text })} />
        </Field>
      ))}
    </Drawer>
  );
}

function MenuExample({ t }: { readonly t: Texts }) {
  const { showToast } = useToast();
  const [asking, setAsking] = useState(false);
  const action = (text: string, icon: ReactElement) => ({ text, icon, onChoose: () => showToast('success', text) });
  const groups = [
    [
      { ...action(t.printReceipt, <Printer />), shortcut: 'CTRL+P' },
      action(t.downloadPdf, <Download />),
      { ...action(t.emailReceipt, <Mail />), disabled: true },
    ],
    [{ text: t.discard, icon: <Undo2 />, danger: true, onChoose: () => setAsking(true) }],
  ];
  const trigger = (
    <IconButton label={t.more} kind="outline">
      <EllipsisVertical />
    </IconButton>
  );
  return (
    <>
      <Menu trigger={trigger} groups={groups} />
      <Discard t={t} open={asking} close={() => setAsking(false)} />
    </>
  );
}

function SharedMenuExample({ t }: { readonly t: Texts }) {
  const { showToast } = useToast();
  const [pressed, setPressed] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  const press = ({ currentTarget }: { readonly currentTarget: HTMLElement }) => {
    setPressed(currentTarget);
    setOpen(true);
  };
  const groups = [[t.printReceipt, t.downloadPdf].map((text) => ({ text, onChoose: () => showToast('success', text) }))];
  return (
    <>
      {['10492', '10493'].map((receipt) => (
        <Button key={receipt} kind="text" aria-haspopup="menu" onClick={press}>
          {receipt}
        </Button>
      ))}
      {pressed && <SharedMenu at={pressed} open={isOpen} groups={groups} onClose={() => setOpen(false)} />}
    </>
  );
}

function ToastButtons({ t }: { readonly t: Texts }) {
  const { showToast } = useToast();
  const [own, setOwn] = useState<{ type: string; message: string } | null>(null);
  const [removed, setRemoved] = useState<object | null>(null);
  const dropOwn = useCallback(() => setOwn(null), []);
  const dropRemoved = useCallback(() => setRemoved(null), []);
  return (
    <>
      <Button kind="outline" onClick={() => showToast('success', t.saved)}>
        success
      </Button>
      <Button kind="outline" onClick={() => showToast('error', t.printFailed)}>
        error
      </Button>
      <Button kind="outline" onClick={() => setOwn({ type: 'info', message: t.signedOut })}>
        info
      </Button>
      <Button kind="outline" onClick={() => setRemoved({})}>
        undo
      </Button>
      <ControlledToast toast={own} onClose={dropOwn} />
      {removed && <UndoToast of={removed} message={t.removed} undo={t.undo} onUndo={dropRemoved} onClose={dropRemoved} />}
    </>
  );
}

function Loads({ t, text = '' }: { readonly t: Texts; readonly text?: string }) {
  const [show, setShow] = useState(false);
  const save = () => {
    setShow(true);
    setTimeout(() => setShow(false), WORK_MS);
  };
  return (
    <div className="loads">
      <Button kind="next" onClick={save}>
        {t.save}
      </Button>
      <OverlayLoader show={show} text={text} />
    </div>
  );
}
