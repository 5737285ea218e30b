// The labels and search words (places, countries) by which a time zone is chosen. The zones themselves are in timeZones.ts; only
// the screen with the choice needs these words.

import { TIME_ZONE_ROWS } from './timeZones.ts';

export interface TimeZone {
  readonly id: number;
  readonly windowsId: string;
  readonly iana: string;
  /** Standard time, "+05:30". */
  readonly offset: string;
  readonly label: string;
}

type Words = readonly [id: number, offset: string, places: string, alsoFoundBy?: string];

const UTC_ID = 47;

const WORDS: readonly Words[] = [
  [2, '-11:00', 'Coordinated Universal Time-11'],
  [3, '-10:00', 'Aleutian Islands'],
  [4, '-10:00', 'Hawaii'],
  [5, '-09:30', 'Marquesas Islands'],
  [6, '-09:00', 'Alaska'],
  [7, '-09:00', 'Coordinated Universal Time-09'],
  [8, '-08:00', 'Baja California'],
  [9, '-08:00', 'Coordinated Universal Time-08'],
  [10, '-08:00', 'Pacific Time (US & Canada)'],
  [11, '-07:00', 'Arizona'],
  [12, '-07:00', 'Chihuahua, La Paz, Mazatlan'],
  [13, '-07:00', 'Mountain Time (US & Canada)'],
  [14, '-07:00', 'Yukon'],
  [15, '-06:00', 'Central America'],
  [16, '-06:00', 'Central Time (US & Canada)'],
  [17, '-06:00', 'Easter Island'],
  [18, '-06:00', 'Guadalajara, Mexico City, Monterrey'],
  [19, '-06:00', 'Saskatchewan'],
  [20, '-05:00', 'Bogota, Lima, Quito, Rio Branco'],
  [21, '-05:00', 'Chetumal'],
  [22, '-05:00', 'Eastern Time (US & Canada)'],
  [23, '-05:00', 'Haiti'],
  [24, '-05:00', 'Havana'],
  [25, '-05:00', 'Indiana (East)'],
  [26, '-05:00', 'Turks and Caicos'],
  [27, '-03:00', 'Asuncion'],
  [28, '-04:00', 'Atlantic Time (Canada)'],
  [29, '-04:00', 'Caracas'],
  [30, '-04:00', 'Cuiaba'],
  [31, '-04:00', 'Georgetown, La Paz, Manaus, San Juan'],
  [32, '-04:00', 'Santiago'],
  [33, '-03:30', 'Newfoundland'],
  [34, '-03:00', 'Araguaina'],
  [35, '-03:00', 'Brasilia'],
  [36, '-03:00', 'Cayenne, Fortaleza'],
  [37, '-03:00', 'City of Buenos Aires'],
  [38, '-02:00', 'Greenland'],
  [39, '-03:00', 'Montevideo'],
  [40, '-03:00', 'Punta Arenas'],
  [41, '-03:00', 'Saint Pierre and Miquelon'],
  [42, '-03:00', 'Salvador'],
  [43, '-02:00', 'Coordinated Universal Time-02'],
  [44, '-02:00', 'Mid-Atlantic - Old'],
  [45, '-01:00', 'Azores'],
  [46, '-01:00', 'Cabo Verde Is.'],
  [47, '+00:00', 'Coordinated Universal Time', 'GMT Greenwich Zulu'],
  [48, '+00:00', 'Dublin, Edinburgh, Lisbon, London', 'United Kingdom UK Britain Ireland Portugal'],
  [49, '+00:00', 'Monrovia, Reykjavik'],
  [50, '+01:00', 'Sao Tome'],
  [51, '+00:00', 'Casablanca'],
  [52, '+01:00', 'Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna', 'Germany Netherlands Italy Sweden Austria Switzerland'],
  [53, '+01:00', 'Belgrade, Bratislava, Budapest, Ljubljana, Prague'],
  [54, '+01:00', 'Brussels, Copenhagen, Madrid, Paris', 'Belgium Denmark Spain France'],
  [55, '+01:00', 'Sarajevo, Skopje, Warsaw, Zagreb'],
  [56, '+01:00', 'West Central Africa'],
  [57, '+02:00', 'Amman'],
  [58, '+02:00', 'Athens, Bucharest'],
  [59, '+02:00', 'Beirut'],
  [60, '+02:00', 'Cairo'],
  [61, '+02:00', 'Chisinau'],
  [62, '+03:00', 'Damascus'],
  [63, '+02:00', 'Gaza, Hebron'],
  [64, '+02:00', 'Harare, Pretoria'],
  [65, '+02:00', 'Helsinki, Kyiv, Riga, Sofia, Tallinn, Vilnius'],
  [66, '+02:00', 'Jerusalem'],
  [67, '+02:00', 'Kaliningrad'],
  [68, '+02:00', 'Khartoum'],
  [69, '+02:00', 'Tripoli'],
  [70, '+02:00', 'Windhoek'],
  [71, '+03:00', 'Baghdad', 'Iraq'],
  [72, '+03:00', 'Istanbul', 'Turkey Turkiye'],
  [73, '+03:00', 'Saudi Arabia, Kuwait, Bahrain, Qatar', 'Riyadh Saudi Kuwait Bahrain Manama Qatar Doha'],
  [74, '+03:00', 'Minsk'],
  [75, '+03:00', 'Moscow, St. Petersburg, Volgograd'],
  [76, '+03:00', 'Nairobi'],
  [77, '+03:30', 'Tehran'],
  [78, '+04:00', 'UAE, Oman', 'Dubai Abu Dhabi Muscat United Arab Emirates'],
  [79, '+04:00', 'Astrakhan, Ulyanovsk'],
  [80, '+04:00', 'Baku'],
  [81, '+04:00', 'Izhevsk, Samara'],
  [82, '+04:00', 'Port Louis'],
  [83, '+04:00', 'Saratov'],
  [84, '+04:00', 'Tbilisi'],
  [85, '+03:00', 'Volgograd'],
  [86, '+04:00', 'Yerevan'],
  [87, '+04:30', 'Kabul'],
  [88, '+05:00', 'Ashgabat, Tashkent'],
  [89, '+05:00', 'Ekaterinburg'],
  [90, '+05:00', 'Islamabad, Karachi', 'Pakistan Lahore'],
  [91, '+05:00', 'Astana'],
  [92, '+05:30', 'India', 'Kolkata Calcutta Mumbai Bombay Delhi New Delhi Chennai Madras Bengaluru Bangalore Hyderabad IST'],
  [93, '+05:30', 'Sri Jayawardenepura', 'Sri Lanka Colombo'],
  [94, '+05:45', 'Kathmandu', 'Nepal'],
  [95, '+06:00', 'Bishkek'],
  [96, '+06:00', 'Dhaka', 'Bangladesh'],
  [97, '+06:00', 'Omsk'],
  [98, '+06:30', 'Yangon (Rangoon)', 'Myanmar Burma'],
  [99, '+07:00', 'Bangkok, Hanoi, Jakarta', 'Thailand Vietnam Indonesia Ho Chi Minh'],
  [100, '+07:00', 'Barnaul, Gorno-Altaysk'],
  [101, '+07:00', 'Hovd'],
  [102, '+07:00', 'Krasnoyarsk'],
  [103, '+07:00', 'Novosibirsk'],
  [104, '+07:00', 'Tomsk'],
  [105, '+08:00', 'Beijing, Chongqing, Hong Kong SAR, Urumqi', 'China Shanghai Hong Kong'],
  [106, '+08:00', 'Irkutsk'],
  [107, '+08:00', 'Kuala Lumpur, Singapore', 'Malaysia'],
  [108, '+08:00', 'Perth'],
  [109, '+08:00', 'Taipei'],
  [110, '+08:00', 'Ulaanbaatar'],
  [111, '+08:45', 'Eucla'],
  [112, '+09:00', 'Chita'],
  [113, '+09:00', 'Osaka, Sapporo, Tokyo', 'Japan'],
  [114, '+08:30', 'Pyongyang'],
  [115, '+09:00', 'Seoul', 'Korea'],
  [116, '+09:00', 'Yakutsk'],
  [117, '+09:30', 'Adelaide'],
  [118, '+09:30', 'Darwin'],
  [119, '+10:00', 'Brisbane'],
  [120, '+10:00', 'Canberra, Melbourne, Sydney', 'Australia'],
  [121, '+10:00', 'Guam, Port Moresby'],
  [122, '+10:00', 'Hobart'],
  [123, '+10:00', 'Vladivostok'],
  [124, '+10:30', 'Lord Howe Island'],
  [125, '+11:00', 'Bougainville Island'],
  [126, '+11:00', 'Chokurdakh'],
  [127, '+11:00', 'Magadan'],
  [128, '+11:00', 'Norfolk Island'],
  [129, '+11:00', 'Sakhalin'],
  [130, '+11:00', 'Solomon Is., New Caledonia'],
  [131, '+12:00', 'Anadyr, Petropavlovsk-Kamchatsky'],
  [132, '+12:00', 'Auckland, Wellington', 'New Zealand'],
  [133, '+12:00', 'Coordinated Universal Time+12'],
  [134, '+12:00', 'Fiji'],
  [135, '+12:00', 'Petropavlovsk-Kamchatsky - Old'],
  [136, '+12:45', 'Chatham Islands'],
  [137, '+13:00', 'Coordinated Universal Time+13'],
  [138, '+13:00', "Nuku'alofa"],
  [139, '+13:00', 'Samoa'],
  [140, '+14:00', 'Kiritimati Island'],
];

const wordsById = new Map(WORDS.map((words) => [words[0], words]));

export const TIME_ZONES: readonly TimeZone[] = TIME_ZONE_ROWS.map(([id, windowsId, iana]) => {
  const [, offset = '', places = ''] = wordsById.get(id) ?? [];
  return Object.freeze({ id, windowsId, iana, offset, label: `(UTC${id === UTC_ID ? '' : offset}) ${places}` });
});

/** Accepts the id as text too, as the business settings store it. */
export const findTimeZoneById = (id: unknown): TimeZone | undefined => TIME_ZONES.find((zone) => String(zone.id) === String(id));

/** Everything that a user may type to find the zone, in lower case. */
export function timeZoneSearchText({ id, windowsId, iana, offset, label }: TimeZone): string {
  const alsoFoundBy = wordsById.get(id)?.[3] ?? '';
  return [label, iana, iana.replace(/[/_]/g, ' '), windowsId, `UTC${offset} GMT${offset}`, alsoFoundBy]
    .join(' ')
    .trim()
    .toLowerCase();
}
