// The toast that every screen can show. There is only one: a new message replaces the last one and is shown for the full time.

import { createContext, type ReactNode, use, useCallback, useMemo, useState } from 'react';
import { ControlledToast } from './ControlledToast.tsx';
import type { ToastRecord } from './Toast.tsx';

export interface Toasts {
  showToast(type: string, message: string): void;
}

const ToastContext = createContext<Toasts | null>(null);

export function useToast(): Toasts {
  const toasts = use(ToastContext);
  if (!toasts) throw new Error('useToast must be used within ToastProvider');
  return toasts;
}

export function ToastProvider({ children }: { readonly children: ReactNode }) {
  const [toast, setToast] = useState<ToastRecord | null>(null);
  const toasts = useMemo<Toasts>(() => ({ showToast: (type, message) => setToast({ type, message }) }), []);
  const close = useCallback(() => setToast((now) => (now === toast ? null : now)), [toast]); // the next message may come in the same moment
  return (
    <ToastContext value={toasts}>
      {children}
      <ControlledToast toast={toast} onClose={close} />
    </ToastContext>
  );
}
