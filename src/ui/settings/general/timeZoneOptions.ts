import { findTimeZoneById, TIME_ZONES, timeZoneSearchText } from '../../../rules/session/timeZoneLabels.ts';
import type { Option } from '../../kit/choices/lists/searchList.ts';

const OPTIONS: readonly Option[] = TIME_ZONES.map((zone) => ({
  value: String(zone.id),
  label: zone.label,
  keywords: timeZoneSearchText(zone),
}));

/** `otherLabel` is the text for a time zone that only the server knows. */
export const timeZoneOptions = (chosen: string, otherLabel: string): readonly Option[] =>
  chosen === '' || findTimeZoneById(chosen) ? OPTIONS : [{ value: chosen, label: otherLabel }, ...OPTIONS];
