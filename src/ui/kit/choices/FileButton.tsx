import { type ChangeEvent, type DragEvent, type ReactNode, useState } from 'react';
import { classNames } from '../base/classNames.ts';
import { useInputNaming } from '../fields/fieldContext.tsx';

export interface FileButtonProps {
  /** The file types that the system's dialog offers: "image/png, .xlsx". A dropped file may be of any type: the caller checks it. */
  readonly accept: string;
  /** On devices with a camera, offers the one at the back. */
  readonly camera?: boolean;
  readonly onFile: (file: File) => void;
  readonly disabled?: boolean;
  readonly icon?: ReactNode;
  readonly children: ReactNode;
}

/** Chooses a file from the computer, or takes the one that is dropped on it. */
export function FileButton({ accept, camera = false, onFile, disabled = false, icon, children }: FileButtonProps) {
  const [over, setOver] = useState(false);
  const choose = (event: ChangeEvent<HTMLInputElement>) => {
    const file = event.target.files?.[0];
    event.target.value = ''; // so that the same file can be chosen again after it was corrected
    if (file) onFile(file);
  };
  const hover = (event: DragEvent) => {
    event.preventDefault(); // otherwise the browser would leave the page and show the file
    setOver(event.type === 'dragover' && !disabled);
  };
  const drop = (event: DragEvent) => {
    hover(event);
    const file = event.dataTransfer.files[0];
    if (file && !disabled) onFile(file);
  };
  return (
    <label
      className={classNames('flat framed file', over && 'over', disabled && 'off')}
      onDragOver={hover}
      onDragLeave={hover}
      onDrop={drop}
    >
      <input
        type="file"
        accept={accept}
        capture={camera ? 'environment' : undefined}
        disabled={disabled}
        onChange={choose}
        {...useInputNaming()}
      />
      {icon}
      <span>{children}</span>
    </label>
  );
}
