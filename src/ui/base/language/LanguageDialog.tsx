import { Check } from 'lucide-react';
import { useRef } from 'react';
import { Dialog } from '../../kit/over/Dialog.tsx';
import type { SpokenLanguage } from './spokenLanguage.ts';
import './language.css';

export interface LanguageDialogProps {
  readonly open: boolean;
  readonly onClose: () => void;
  readonly title: string;
  readonly languages: readonly SpokenLanguage[];
  readonly current: string;
  readonly onChoose: (code: string) => void;
}

export function LanguageDialog({ open, onClose, title, languages, current, onChoose }: LanguageDialogProps) {
  const chosen = useRef<HTMLButtonElement>(null);
  const choose = (code: string) => {
    onChoose(code);
    onClose();
  };
  return (
    <Dialog open={open} onClose={onClose} title={title} initialFocus={chosen}>
      <div className="languages">
        {languages.map(({ code, name, nativeName }) => (
          <button
            key={code}
            type="button"
            ref={code === current ? chosen : undefined}
            aria-pressed={code === current}
            onClick={() => choose(code)}
          >
            <span className="grow">
              <b lang={code}>{nativeName}</b>
              <small lang="en">{name}</small>
            </span>
            {code === current && <Check />}
          </button>
        ))}
      </div>
    </Dialog>
  );
}
