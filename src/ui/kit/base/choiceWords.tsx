import { createContext, use } from 'react';

/** The default texts of lists. */
export interface ChoiceWords {
  /** "Select..." */
  readonly select: string;
  /** "None" */
  readonly none: string;
  /** "Type to search..." */
  readonly typeToSearch: string;
  /** "No results found" */
  readonly noResults: string;
}

export const ChoiceWordsContext = createContext<ChoiceWords>({ select: '…', none: '—', typeToSearch: '…', noResults: '—' });
export const useChoiceWords = (): ChoiceWords => use(ChoiceWordsContext);
