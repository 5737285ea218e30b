// The server names a business's time zone by an id of its own table, by a Windows name or, rarely, by an IANA name, but dates can
// only be written with IANA names. This is the server's table, so that every device finds the same zone.

import { isRecord } from '../values.ts';

export const TIME_ZONE_ROWS: readonly (readonly [id: number, windowsName: string, ianaName: string])[] = [
  [2, 'UTC-11', 'Etc/GMT+11'],
  [3, 'Aleutian Standard Time', 'America/Adak'],
  [4, 'Hawaiian Standard Time', 'Pacific/Honolulu'],
  [5, 'Marquesas Standard Time', 'Pacific/Marquesas'],
  [6, 'Alaskan Standard Time', 'America/Anchorage'],
  [7, 'UTC-09', 'Etc/GMT+9'],
  [8, 'Pacific Standard Time (Mexico)', 'America/Tijuana'],
  [9, 'UTC-08', 'Etc/GMT+8'],
  [10, 'Pacific Standard Time', 'America/Los_Angeles'],
  [11, 'US Mountain Standard Time', 'America/Phoenix'],
  [12, 'Mountain Standard Time (Mexico)', 'America/Mazatlan'],
  [13, 'Mountain Standard Time', 'America/Denver'],
  [14, 'Yukon Standard Time', 'America/Whitehorse'],
  [15, 'Central America Standard Time', 'America/Guatemala'],
  [16, 'Central Standard Time', 'America/Chicago'],
  [17, 'Easter Island Standard Time', 'Pacific/Easter'],
  [18, 'Central Standard Time (Mexico)', 'America/Mexico_City'],
  [19, 'Canada Central Standard Time', 'America/Regina'],
  [20, 'SA Pacific Standard Time', 'America/Bogota'],
  [21, 'Eastern Standard Time (Mexico)', 'America/Cancun'],
  [22, 'Eastern Standard Time', 'America/New_York'],
  [23, 'Haiti Standard Time', 'America/Port-au-Prince'],
  [24, 'Cuba Standard Time', 'America/Havana'],
  [25, 'US Eastern Standard Time', 'America/Indiana/Indianapolis'],
  [26, 'Turks And Caicos Standard Time', 'America/Grand_Turk'],
  [27, 'Paraguay Standard Time', 'America/Asuncion'],
  [28, 'Atlantic Standard Time', 'America/Halifax'],
  [29, 'Venezuela Standard Time', 'America/Caracas'],
  [30, 'Central Brazilian Standard Time', 'America/Cuiaba'],
  [31, 'SA Western Standard Time', 'America/La_Paz'],
  [32, 'Pacific SA Standard Time', 'America/Santiago'],
  [33, 'Newfoundland Standard Time', 'America/St_Johns'],
  [34, 'Tocantins Standard Time', 'America/Araguaina'],
  [35, 'E. South America Standard Time', 'America/Sao_Paulo'],
  [36, 'SA Eastern Standard Time', 'America/Cayenne'],
  [37, 'Argentina Standard Time', 'America/Argentina/Buenos_Aires'],
  [38, 'Greenland Standard Time', 'America/Godthab'],
  [39, 'Montevideo Standard Time', 'America/Montevideo'],
  [40, 'Magallanes Standard Time', 'America/Punta_Arenas'],
  [41, 'Saint Pierre Standard Time', 'America/Miquelon'],
  [42, 'Bahia Standard Time', 'America/Bahia'],
  [43, 'UTC-02', 'Etc/GMT+2'],
  [44, 'Mid-Atlantic Standard Time', 'Etc/GMT+2'],
  [45, 'Azores Standard Time', 'Atlantic/Azores'],
  [46, 'Cape Verde Standard Time', 'Atlantic/Cape_Verde'],
  [47, 'UTC', 'UTC'],
  [48, 'GMT Standard Time', 'Europe/London'],
  [49, 'Greenwich Standard Time', 'Atlantic/Reykjavik'],
  [50, 'Sao Tome Standard Time', 'Africa/Sao_Tome'],
  [51, 'Morocco Standard Time', 'Africa/Casablanca'],
  [52, 'W. Europe Standard Time', 'Europe/Berlin'],
  [53, 'Central Europe Standard Time', 'Europe/Budapest'],
  [54, 'Romance Standard Time', 'Europe/Paris'],
  [55, 'Central European Standard Time', 'Europe/Warsaw'],
  [56, 'W. Central Africa Standard Time', 'Africa/Lagos'],
  [57, 'Jordan Standard Time', 'Asia/Amman'],
  [58, 'GTB Standard Time', 'Europe/Bucharest'],
  [59, 'Middle East Standard Time', 'Asia/Beirut'],
  [60, 'Egypt Standard Time', 'Africa/Cairo'],
  [61, 'E. Europe Standard Time', 'Europe/Chisinau'],
  [62, 'Syria Standard Time', 'Asia/Damascus'],
  [63, 'West Bank Standard Time', 'Asia/Hebron'],
  [64, 'South Africa Standard Time', 'Africa/Johannesburg'],
  [65, 'FLE Standard Time', 'Europe/Kiev'],
  [66, 'Israel Standard Time', 'Asia/Jerusalem'],
  [67, 'Kaliningrad Standard Time', 'Europe/Kaliningrad'],
  [68, 'Sudan Standard Time', 'Africa/Khartoum'],
  [69, 'Libya Standard Time', 'Africa/Tripoli'],
  [70, 'Namibia Standard Time', 'Africa/Windhoek'],
  [71, 'Arabic Standard Time', 'Asia/Baghdad'],
  [72, 'Turkey Standard Time', 'Europe/Istanbul'],
  [73, 'Arab Standard Time', 'Asia/Riyadh'],
  [74, 'Belarus Standard Time', 'Europe/Minsk'],
  [75, 'Russian Standard Time', 'Europe/Moscow'],
  [76, 'E. Africa Standard Time', 'Africa/Nairobi'],
  [77, 'Iran Standard Time', 'Asia/Tehran'],
  [78, 'Arabian Standard Time', 'Asia/Dubai'],
  [79, 'Astrakhan Standard Time', 'Europe/Astrakhan'],
  [80, 'Azerbaijan Standard Time', 'Asia/Baku'],
  [81, 'Russia Time Zone 3', 'Europe/Samara'],
  [82, 'Mauritius Standard Time', 'Indian/Mauritius'],
  [83, 'Saratov Standard Time', 'Europe/Saratov'],
  [84, 'Georgian Standard Time', 'Asia/Tbilisi'],
  [85, 'Volgograd Standard Time', 'Europe/Volgograd'],
  [86, 'Caucasus Standard Time', 'Asia/Yerevan'],
  [87, 'Afghanistan Standard Time', 'Asia/Kabul'],
  [88, 'West Asia Standard Time', 'Asia/Tashkent'],
  [89, 'Ekaterinburg Standard Time', 'Asia/Yekaterinburg'],
  [90, 'Pakistan Standard Time', 'Asia/Karachi'],
  [91, 'Qyzylorda Standard Time', 'Asia/Qyzylorda'],
  [92, 'India Standard Time', 'Asia/Kolkata'],
  [93, 'Sri Lanka Standard Time', 'Asia/Colombo'],
  [94, 'Nepal Standard Time', 'Asia/Kathmandu'],
  [95, 'Central Asia Standard Time', 'Asia/Bishkek'],
  [96, 'Bangladesh Standard Time', 'Asia/Dhaka'],
  [97, 'Omsk Standard Time', 'Asia/Omsk'],
  [98, 'Myanmar Standard Time', 'Asia/Rangoon'],
  [99, 'SE Asia Standard Time', 'Asia/Bangkok'],
  [100, 'Altai Standard Time', 'Asia/Barnaul'],
  [101, 'W. Mongolia Standard Time', 'Asia/Hovd'],
  [102, 'North Asia Standard Time', 'Asia/Krasnoyarsk'],
  [103, 'N. Central Asia Standard Time', 'Asia/Novosibirsk'],
  [104, 'Tomsk Standard Time', 'Asia/Tomsk'],
  [105, 'China Standard Time', 'Asia/Shanghai'],
  [106, 'North Asia East Standard Time', 'Asia/Irkutsk'],
  [107, 'Singapore Standard Time', 'Asia/Singapore'],
  [108, 'W. Australia Standard Time', 'Australia/Perth'],
  [109, 'Taipei Standard Time', 'Asia/Taipei'],
  [110, 'Ulaanbaatar Standard Time', 'Asia/Ulaanbaatar'],
  [111, 'Aus Central W. Standard Time', 'Australia/Eucla'],
  [112, 'Transbaikal Standard Time', 'Asia/Chita'],
  [113, 'Tokyo Standard Time', 'Asia/Tokyo'],
  [114, 'North Korea Standard Time', 'Asia/Pyongyang'],
  [115, 'Korea Standard Time', 'Asia/Seoul'],
  [116, 'Yakutsk Standard Time', 'Asia/Yakutsk'],
  [117, 'Cen. Australia Standard Time', 'Australia/Adelaide'],
  [118, 'AUS Central Standard Time', 'Australia/Darwin'],
  [119, 'E. Australia Standard Time', 'Australia/Brisbane'],
  [120, 'AUS Eastern Standard Time', 'Australia/Sydney'],
  [121, 'West Pacific Standard Time', 'Pacific/Port_Moresby'],
  [122, 'Tasmania Standard Time', 'Australia/Hobart'],
  [123, 'Vladivostok Standard Time', 'Asia/Vladivostok'],
  [124, 'Lord Howe Standard Time', 'Australia/Lord_Howe'],
  [125, 'Bougainville Standard Time', 'Pacific/Bougainville'],
  [126, 'Russia Time Zone 10', 'Asia/Srednekolymsk'],
  [127, 'Magadan Standard Time', 'Asia/Magadan'],
  [128, 'Norfolk Standard Time', 'Pacific/Norfolk'],
  [129, 'Sakhalin Standard Time', 'Asia/Sakhalin'],
  [130, 'Central Pacific Standard Time', 'Pacific/Guadalcanal'],
  [131, 'Russia Time Zone 11', 'Asia/Kamchatka'],
  [132, 'New Zealand Standard Time', 'Pacific/Auckland'],
  [133, 'UTC+12', 'Etc/GMT-12'],
  [134, 'Fiji Standard Time', 'Pacific/Fiji'],
  [135, 'Kamchatka Standard Time', 'Asia/Kamchatka'],
  [136, 'Chatham Islands Standard Time', 'Pacific/Chatham'],
  [137, 'UTC+13', 'Etc/GMT-13'],
  [138, 'Tonga Standard Time', 'Pacific/Tongatapu'],
  [139, 'Samoa Standard Time', 'Pacific/Apia'],
  [140, 'Line Islands Standard Time', 'Pacific/Kiritimati'],
];

const IANA_BY_ID = new Map(TIME_ZONE_ROWS.map(([id, , iana]) => [id, iana]));
const IANA_BY_WINDOWS_NAME = new Map(TIME_ZONE_ROWS.map(([, windowsName, iana]) => [windowsName.toLowerCase(), iana]));

/** Null for an unknown or empty value: the caller keeps its own fallback. */
export function ianaZoneOf(value: unknown): string | null {
  const text = String(value ?? '').trim();
  if (text === '') return null;
  if (/^[0-9]+$/.test(text)) return IANA_BY_ID.get(Number(text)) ?? null;
  return IANA_BY_WINDOWS_NAME.get(text.toLowerCase()) ?? (isZoneName(text) ? text : null);
}

/** The zone of a business's settings rows ({name, value}). */
export function zoneOfSettings(settings: unknown): string | null {
  const rows: unknown[] = Array.isArray(settings) ? settings : [];
  const settingOf = (key: string): unknown => {
    const row = rows.find((candidate) => isRecord(candidate) && String(candidate.name ?? '').toUpperCase() === key);
    return isRecord(row) ? row.value : null;
  };
  return ianaZoneOf(settingOf('GENERAL.TIMEZONEID')) ?? ianaZoneOf(settingOf('GENERAL.TIMEZONENAME'));
}

function isZoneName(text: string): boolean {
  try {
    new Intl.DateTimeFormat('en', { timeZone: text });
    return true;
  } catch {
    return false;
  }
}
