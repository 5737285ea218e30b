import { useMemo } from 'react';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { type ChartTexts, createChartTexts } from './chartTexts.ts';

export function useChartTexts(): ChartTexts {
  const money = useMoney();
  const dates = useDates();
  return useMemo(() => createChartTexts(money, dates), [money, dates]);
}
