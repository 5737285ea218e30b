import type { ReactNode } from 'react';

/** Sheets that are read from top to bottom. */
export const Page = ({ children }: { readonly children: ReactNode }) => <div className="page">{children}</div>;
