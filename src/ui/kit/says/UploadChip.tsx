/** Beside the number of a bill that only this computer has. */
export function UploadChip({ tone = 'amber', text }: { readonly tone?: 'amber' | 'red'; readonly text: string }) {
  return (
    <span className="dsk-upload-chip" data-tone={tone} role="status">
      {text}
    </span>
  );
}
