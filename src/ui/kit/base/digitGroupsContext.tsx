import { createContext, use } from 'react';
import type { DigitGroups } from './digitGroups.ts';

export const DigitGroupsContext = createContext<DigitGroups>('thousands');
export const useDigitGroups = (): DigitGroups => use(DigitGroupsContext);
