// The first page of the house: it shows what only the shop's database can know, and writes one thing into it.

import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';

interface Slip {
  readonly shop: string;
  readonly notes: number;
}

declare global {
  interface Window {
    /** Put there by the main process before the page runs. */
    readonly till: { read(): Promise<Slip>; addNote(): Promise<Slip> };
  }
}

function FirstPage() {
  const [slip, setSlip] = useState<Slip | null>(null);
  useEffect(() => {
    window.till.read().then(setSlip);
  }, []);
  if (!slip) return null;
  return (
    <>
      <p className="program">Zelmar</p>
      <h1>{slip.shop}</h1>
      <dl>
        <dt>Notes kept</dt>
        <dd>{slip.notes}</dd>
      </dl>
      <button type="button" onClick={() => window.till.addNote().then(setSlip)}>
        Keep a note
      </button>
    </>
  );
}

createRoot(document.getElementById('slip')!).render(<FirstPage />);
