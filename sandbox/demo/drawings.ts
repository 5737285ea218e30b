// The shop's pictures, drawn from a few plain forms so that they look like one set: an object on a soft ground with
// one light side. All coordinates lie on a field of 240 by 240.

const fill = (color: string, more = '') => `fill="${color}"${more}`;
const path = (d: string, color: string, more = '') => `<path d="${d}" ${fill(color, more)}/>`;
const line = (d: string, color: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const circle = (x: number, y: number, r: number, color: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" ${fill(color, more)}/>`;
const oval = (x: number, y: number, rx: number, ry: number, color: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" ${fill(color, more)}/>`;
const box = (x: number, y: number, width: number, height: number, radius: number, color: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${fill(color, more)}/>`;
const turned = (degrees: number, x: number, y: number, ...parts: string[]) =>
  `<g transform="rotate(${degrees} ${x} ${y})">${parts.join('')}</g>`;
const moved = (x: number, y: number, scale: number, ...parts: string[]) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${parts.join('')}</g>`;
const faint = (opacity: number) => ` opacity="${opacity}"`;

const WHITE = '#ffffff';
const LEAF = '#5a9e48';
const DARK_LEAF = '#3f7d34';

/** The object on its ground, with the shadow that it throws. */
function scene(ground: string, shadowWidth: number, ...parts: string[]): string {
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480">',
    box(0, 0, 240, 240, 0, ground),
    circle(120, 112, 96, WHITE, faint(0.45)),
    oval(120, 204, shadowWidth, 9, '#2b2b2b', faint(0.13)),
    ...parts,
    '</svg>',
  ].join('');
}

const leaf = (x: number, y: number, degrees: number, size = 1) =>
  turned(
    degrees,
    x,
    y,
    moved(x, y, size, path('M0 0C10-22 36-24 50-6 36 12 12 12 0 0Z', LEAF), line('M4-1C18-6 32-8 44-6', DARK_LEAF, 2)),
  );

const tomato = (x: number, y: number, size: number) =>
  moved(
    x,
    y,
    size,
    path('M0-44C40-58 66-32 64 4 62 38 34 54 0 54S-62 38-64 4C-66-32-40-58 0-44Z', '#e2472f'),
    path('M34-46C58-38 66-16 64 4 62 38 34 54 0 54 34 44 50 6 34-46Z', '#c2331f', faint(0.65)),
    oval(-32, -16, 12, 18, WHITE, ` transform="rotate(24 -32 -16)"${faint(0.32)}`),
    path('M0-42C-12-34-26-36-36-28-28-42-16-48-8-48L-12-62 0-52 12-62 10-48C20-48 30-42 36-28 26-36 12-34 0-42Z', LEAF),
  );

const onion = (x: number, y: number, size: number) =>
  moved(
    x,
    y,
    size,
    path('M0-66C4-44 62-36 60 8 58 40 28 52 0 52S-58 40-60 8C-62-36-4-44 0-66Z', '#b5527c'),
    line('M0-50C-34-24-42 10-24 46M0-50C34-24 42 10 24 46M0-46V50', '#d98aa9', 3),
    path('M20-34C62-20 66 34 22 50 48 22 46-10 20-34Z', '#8f3a60', faint(0.5)),
    line('M-8 54L-12 62M0 54V64M8 54L12 62', '#c9a577', 3),
  );

const potato = (x: number, y: number, size: number, degrees: number) =>
  turned(
    degrees,
    x,
    y,
    moved(
      x,
      y,
      size,
      path('M-62 4C-66-28-30-46 4-42 44-38 70-20 64 14 58 44 20 46-12 42-42 40-60 30-62 4Z', '#cfa263'),
      path('M34-34C70-16 72 18 56 32 34 48 2 44-12 42 30 36 54 8 34-34Z', '#b0833f', faint(0.5)),
      ...[
        [-34, -8],
        [-6, 16],
        [14, -20],
        [36, 6],
        [-26, 22],
      ].map(([dotX = 0, dotY = 0]) => oval(dotX, dotY, 4, 2.4, '#8c6530', faint(0.7))),
    ),
  );

const carrot = (x: number, y: number, degrees: number) =>
  turned(
    degrees,
    x,
    y,
    line(`M${x} ${y - 56}C${x - 18} ${y - 78} ${x - 22} ${y - 88} ${x - 26} ${y - 94}`, LEAF, 8),
    line(`M${x} ${y - 56}C${x + 2} ${y - 80} ${x} ${y - 92} ${x + 2} ${y - 100}`, DARK_LEAF, 8),
    line(`M${x} ${y - 56}C${x + 16} ${y - 76} ${x + 22} ${y - 84} ${x + 28} ${y - 92}`, LEAF, 8),
    moved(
      x,
      y,
      1,
      path('M-24-48C-18-60 18-60 24-48 28-20 10 62 0 74-10 62-28-20-24-48Z', '#ee8a2c'),
      path('M10-57C22-56 26-50 25-38 22-6 8 62 0 74 8 30 14-20 10-57Z', '#cf6c14', faint(0.6)),
      line('M-20-28H-6M-16 0H-4M4-14H16M-10 28H0', '#cf6c14', 3),
    ),
  );

/** A bag that stands by itself: its folded top, a label and what the label shows. */
const bag = (color: string, shade: string, label: string, ...emblem: string[]) =>
  [
    path('M66 62C72 58 168 58 174 62L182 196C182 204 58 204 58 196Z', color),
    path('M142 59C160 60 172 60 174 62L182 196C182 202 166 203 148 203Z', shade, faint(0.55)),
    path('M64 44H176L174 66H66Z', shade),
    line('M70 55H170', WHITE, 2),
    box(78, 92, 84, 82, 12, label),
    ...emblem,
  ].join('');

const ear = (x: number, y: number, color: string) =>
  [
    line(`M${x} ${y + 30}V${y - 18}`, color, 3),
    ...[-14, -2, 10].flatMap((dy) => [
      turned(-38, x, y + dy, oval(x - 10, y + dy, 9, 4.5, color)),
      turned(38, x, y + dy, oval(x + 10, y + dy, 9, 4.5, color)),
    ]),
    oval(x, y - 25, 4.5, 9, color),
  ].join('');

const steam = (...starts: number[]) =>
  starts.map((x) => line(`M${x} 66C${x - 10} 54 ${x + 10} 46 ${x} 32`, '#8a7d72', 4).replace('/>', `${faint(0.4)}/>`)).join('');

/** A cup on its saucer, seen a little from above. */
const cup = (color: string, shade: string, drink: string, ...top: string[]) =>
  [
    oval(116, 188, 84, 14, shade),
    oval(116, 184, 84, 13, color),
    line('M164 112C206 104 204 160 154 158', color, 12),
    path('M62 96H170C170 150 156 180 116 180S62 150 62 96Z', color),
    path('M136 96H170C170 150 156 180 116 180 138 166 144 130 136 96Z', shade, faint(0.6)),
    oval(116, 96, 54, 15, shade),
    oval(116, 97, 47, 11.5, drink),
    ...top,
  ].join('');

const DRAWINGS: Readonly<Record<string, () => string>> = {
  tomato: () => scene('#f9ddd3', 84, tomato(150, 128, 0.82), tomato(92, 146, 1.02)),
  onion: () => scene('#f3dfe8', 84, onion(152, 132, 0.82), onion(90, 144, 1)),
  potato: () => scene('#f2e7d3', 90, potato(150, 124, 0.84, -16), potato(96, 154, 1.05, 8)),
  carrot: () => scene('#fbe6cf', 74, carrot(88, 128, 12), carrot(146, 128, -10)),
  apple: () =>
    scene(
      '#f8dcd9',
      62,
      line('M120 76C120 62 124 52 132 44', '#7a5230', 7),
      leaf(126, 62, -8, 0.95),
      path('M120 78C140 60 194 64 190 122 187 170 156 206 120 194 84 206 53 170 50 122 46 64 100 60 120 78Z', '#cf3440'),
      path('M158 70C184 76 192 98 190 122 187 170 156 206 120 194 164 182 180 118 158 70Z', '#a3202e', faint(0.6)),
      oval(80, 106, 11, 22, WHITE, ` transform="rotate(18 80 106)"${faint(0.35)}`),
    ),
  mango: () =>
    scene(
      '#fdeccb',
      70,
      line('M150 62C152 54 156 48 164 44', '#7a5230', 7),
      leaf(154, 58, 14, 0.95),
      path('M150 60C196 66 206 118 182 158 160 196 96 210 62 178 34 150 52 118 86 96 110 80 122 58 150 60Z', '#f6ac2f'),
      path('M150 60C196 66 206 118 182 158 160 196 96 210 62 178 128 188 178 130 150 60Z', '#e2702a', faint(0.6)),
      oval(98, 118, 26, 9, WHITE, ` transform="rotate(-38 98 118)"${faint(0.4)}`),
    ),
  banana: () =>
    scene(
      '#fdf3c9',
      76,
      path('M74 58C62 112 84 178 158 194 174 196 186 188 190 180 130 170 98 116 96 56Z', '#e8b92c'),
      path('M84 54C84 112 116 164 186 172 198 172 206 164 206 154 150 150 112 108 106 52Z', '#f7d046'),
      path('M96 50C104 98 140 138 196 140 208 140 214 132 212 122 166 122 128 92 116 48Z', '#fbe07a'),
      path('M72 62L80 38H112L118 54C100 60 86 62 72 62Z', '#8b6b2a'),
      circle(190, 182, 5, '#6b5222'),
      circle(206, 158, 5, '#6b5222'),
      circle(212, 127, 5, '#6b5222'),
    ),
  coconut: () =>
    scene(
      '#e3f1d9',
      66,
      path('M52 116C52 84 84 72 120 72S188 84 188 116C188 170 160 204 120 204S52 170 52 116Z', '#7fb85a'),
      path('M150 76C178 82 188 98 188 116 188 170 160 204 120 204 160 186 172 120 150 76Z', '#5b9440', faint(0.65)),
      oval(120, 92, 54, 21, '#f7f3e6'),
      oval(120, 93, 38, 13, '#dfe9ea'),
      line('M132 94L164 30', '#e4574c', 8),
      line('M134 90L137 84M142 74L145 68M150 58L153 52', WHITE, 5),
    ),
  lemon: () =>
    scene(
      '#fbf6cc',
      78,
      path('M34 134C50 90 104 76 140 98 152 104 160 116 172 122 166 132 162 142 152 152 118 186 52 182 34 134Z', '#f4d428'),
      path(
        'M140 98C152 104 160 116 172 122 166 132 162 142 152 152 118 186 62 182 42 148 100 172 146 144 140 98Z',
        '#d8b015',
        faint(0.5),
      ),
      circle(164, 156, 42, '#f4d428'),
      circle(164, 156, 36, '#fdf8d2'),
      ...[0, 60, 120, 180, 240, 300].map((angle) =>
        turned(angle, 164, 156, path('M164 152L152 128C158 122 170 122 176 128Z', '#f6dc4a')),
      ),
    ),

  rice: () => scene('#f5efdd', 76, bag('#f0e3c0', '#cdb27a', '#fffaf0', ear(120, 128, '#b98b2f'))),
  atta: () => scene('#f3e5d3', 76, bag('#d99a56', '#b06f2c', '#fff4e2', ear(106, 130, '#a9672a'), ear(134, 130, '#c98a3e'))),
  sugar: () =>
    scene(
      '#e4edf5',
      76,
      bag(
        '#6f9fcc',
        '#47749f',
        '#f6faff',
        ...[
          [104, 142, -8],
          [134, 144, 10],
          [118, 116, 4],
        ].map(([x = 0, y = 0, degrees = 0]) =>
          turned(degrees, x, y, box(x - 13, y - 13, 26, 26, 4, '#dbe7f2'), box(x - 13, y - 13, 26, 8, 4, WHITE)),
        ),
      ),
    ),
  salt: () =>
    scene(
      '#dff0ee',
      76,
      bag(
        '#3f9c93',
        '#2a736c',
        '#f3fbfa',
        path('M94 152C104 128 112 116 120 108 128 116 136 128 146 152Z', '#cfe3e1'),
        path('M120 108C128 116 136 128 146 152H126C130 136 128 120 120 108Z', '#b3cfcc'),
      ),
    ),
  dal: () =>
    scene(
      '#fcecc9',
      84,
      path('M40 116H200C200 168 170 198 120 198S40 168 40 116Z', '#a8683c'),
      path('M156 116H200C200 168 170 198 120 198 150 184 162 150 156 116Z', '#824a24', faint(0.6)),
      oval(120, 116, 80, 20, '#8d5429'),
      path('M50 116C70 76 100 66 122 66S172 78 190 116C170 130 70 130 50 116Z', '#eeb13a'),
      ...[
        [82, 22],
        [93, 42],
        [104, 58],
        [115, 62],
      ].flatMap(([y = 0, reach = 0], row) =>
        [-1, -0.5, 0, 0.5, 1].map((step) => {
          const x = 121 + step * reach + (row % 2) * 6;
          return turned(step * 30, x, y, oval(x, y, 7, 4.6, row % 2 === 0 ? '#f8ca66' : '#dd9722'));
        }),
      ),
    ),
  oil: () =>
    scene(
      '#fcf0c6',
      54,
      box(100, 26, 40, 26, 6, '#4f8f3a'),
      path(
        'M104 50H136V70C136 82 168 84 168 112V190C168 200 160 204 150 204H90C80 204 72 200 72 190V112C72 84 104 82 104 70Z',
        '#f2bf33',
      ),
      path('M136 70C136 82 168 84 168 112V190C168 200 160 204 150 204H132C152 180 156 110 136 70Z', '#d2961b', faint(0.6)),
      box(72, 118, 96, 56, 0, '#fffaf0'),
      ...[0, 45, 90, 135, 180, 225, 270, 315].map((angle) => turned(angle, 120, 146, oval(120, 130, 6, 11, '#f2a91f'))),
      circle(120, 146, 9, '#7a4a1f'),
    ),

  milk: () =>
    scene(
      '#dcebf6',
      58,
      path('M76 84L96 46H158L168 84V198C168 202 166 204 162 204H82C78 204 76 202 76 198Z', '#f8fbfd'),
      path('M148 84L158 46 168 84V198C168 202 166 204 162 204H148Z', '#c5d8e6'),
      path('M76 84L96 46H158L148 84Z', '#3e88c4'),
      box(96, 34, 62, 14, 3, '#2d6da3'),
      path('M76 150C92 138 104 160 120 150S142 140 148 148V204H82C78 204 76 202 76 198Z', '#3e88c4'),
      path('M112 98C120 110 126 118 126 126A14 14 0 0 1 98 126C98 118 104 110 112 98Z', '#8fc1e6'),
    ),
  curd: () =>
    scene(
      '#e4eef8',
      66,
      path('M58 88H182L168 192C167 200 162 204 154 204H86C78 204 73 200 72 192Z', '#f4f8fb'),
      path('M150 88H182L168 192C167 200 162 204 154 204H134Z', '#cbdbe8'),
      path('M64 124H177L171 170H69Z', '#e9739a'),
      oval(120, 88, 66, 17, '#d5e2ec'),
      oval(120, 87, 56, 12.5, WHITE),
      path('M92 86C104 72 120 92 134 80 144 74 152 84 146 90Z', '#eef3f7'),
      circle(120, 147, 12, '#fdf3f7'),
    ),
  butter: () =>
    scene(
      '#fdf4d3',
      92,
      oval(120, 178, 96, 22, '#cfd9e0'),
      oval(120, 172, 96, 21, '#eef3f6'),
      path('M58 118L86 98H194V146L170 168H58Z', '#f7d761'),
      path('M58 118L86 98H194L170 118Z', '#fdeb9b'),
      path('M170 118L194 98V146L170 168Z', '#dfb438'),
      path('M84 118L110 98M104 118L130 98', 'none', ' stroke="#e7c64d" stroke-width="3"'),
    ),
  eggs: () =>
    scene(
      '#efe9e1',
      90,
      ...[72, 120, 168].flatMap((x, index) => [
        path(
          `M${x} 84C${x + 24} 84 ${x + 31} 122 ${x + 27} 142H${x - 27}C${x - 31} 122 ${x - 24} 84 ${x} 84Z`,
          index === 1 ? '#f6e7d3' : '#e0b58b',
        ),
        oval(x - 9, 108, 5, 10, WHITE, faint(0.5)),
      ]),
      path(
        'M34 136C50 150 62 150 72 138 88 152 104 152 120 138 136 152 152 152 168 138 178 150 190 150 206 136L196 190C195 198 190 202 182 202H58C50 202 45 198 44 190Z',
        '#9aa7a0',
      ),
      path(
        'M34 136C50 150 62 150 72 138 88 152 104 152 120 138 136 152 152 152 168 138 178 150 190 150 206 136L203 152H37Z',
        '#b5c0ba',
      ),
    ),

  chips: () =>
    scene(
      '#fdeabf',
      64,
      path('M66 42H174C168 92 168 152 176 202H64C72 152 72 92 66 42Z', '#e5a11b'),
      path('M150 42H174C168 92 168 152 176 202H152C160 150 160 94 150 42Z', '#bf7d0a', faint(0.6)),
      path('M66 42H174L172 56H68ZM66 188H174L176 202H64Z', '#c4830c'),
      oval(118, 122, 42, 46, '#fff6dd'),
      turned(-18, 108, 118, oval(108, 118, 24, 17, '#f4c957'), oval(108, 118, 17, 11, '#f9db86')),
      turned(24, 132, 138, oval(132, 138, 22, 15, '#eebb3f'), oval(132, 138, 15, 9, '#f7d06d')),
    ),
  biscuits: () =>
    scene(
      '#f5e3cf',
      84,
      ...[
        [78, 150, 40],
        [160, 150, 40],
        [120, 104, 46],
      ].flatMap(([x = 0, y = 0, r = 0]) => [
        circle(x, y + 5, r, '#9b632c'),
        circle(x, y, r, '#d79a54'),
        circle(x, y, r - 9, '#e2ad6b'),
        ...[0, 72, 144, 216, 288].map((angle) => turned(angle, x, y, circle(x, y - r / 2.2, 3.6, '#8f5822'))),
        circle(x, y, 3.6, '#8f5822'),
      ]),
    ),
  giftbox: () =>
    scene(
      '#f3dbe1',
      80,
      box(52, 108, 136, 94, 8, '#a8324a'),
      path('M148 108H180C185 108 188 111 188 116V194C188 199 185 202 180 202H148Z', '#84203a', faint(0.6)),
      box(44, 84, 152, 34, 8, '#c24660'),
      box(106, 84, 28, 118, 0, '#f2c14e'),
      path('M120 84C86 84 66 62 80 50S116 58 120 84C124 58 146 38 160 50S154 84 120 84Z', '#f2c14e'),
      path('M112 76C98 76 86 66 90 60S108 62 112 76ZM128 76C142 76 154 66 150 60S132 62 128 76Z', '#c9942a'),
    ),

  soap: () =>
    scene(
      '#dff0df',
      82,
      path(
        'M48 142C48 120 66 110 92 110H150C178 110 194 120 194 142V160C194 182 178 190 150 190H92C66 190 48 182 48 160Z',
        '#5fa86b',
      ),
      path('M48 138C48 116 66 106 92 106H150C178 106 194 116 194 138S178 168 150 168H92C66 168 48 160 48 138Z', '#8fcb94'),
      leaf(98, 140, 0, 0.95),
      ...[
        [72, 84, 13],
        [98, 64, 8],
        [160, 78, 16],
        [184, 56, 9],
        [134, 52, 11],
      ].flatMap(([x = 0, y = 0, r = 0]) => [circle(x, y, r, '#b9dff0', faint(0.75)), circle(x - r / 3, y - r / 3, r / 4, WHITE)]),
    ),
  bulb: () =>
    scene(
      '#fbf3cf',
      40,
      ...[-64, -32, 0, 32, 64].map((angle) => turned(angle, 120, 96, line('M120 22V8', '#f0b72f', 7))),
      path('M120 36C158 36 178 64 176 94 174 122 150 132 148 156H92C90 132 66 122 64 94 62 64 82 36 120 36Z', '#ffe27a'),
      path('M138 40C168 50 178 72 176 94 174 122 150 132 148 156H128C134 120 160 90 138 40Z', '#f3bf3a', faint(0.55)),
      oval(94, 76, 9, 17, WHITE, ` transform="rotate(24 94 76)"${faint(0.7)}`),
      box(90, 156, 60, 14, 5, '#e6eaee'),
      box(94, 170, 52, 22, 5, '#9aa6b1'),
      line('M96 177H144M96 185H144', '#76828d', 3),
      path('M106 192H134L126 202H114Z', '#4f5962'),
    ),

  'filter-coffee': () =>
    scene(
      '#efe1d3',
      76,
      steam(104, 128),
      path('M40 156H200L184 198C182 203 178 204 172 204H68C62 204 58 203 56 198Z', '#b9893b'),
      path('M150 156H200L184 198C182 203 178 204 172 204H146Z', '#8f6521', faint(0.6)),
      oval(120, 156, 80, 15, '#dbb060'),
      oval(120, 156, 66, 10, '#a57527'),
      path('M82 84H158L148 162H92Z', '#d3a550'),
      path('M136 84H158L148 162H130Z', '#a87a2a', faint(0.6)),
      oval(120, 84, 44, 12, '#e7c37c'),
      oval(120, 85, 36, 8.5, '#7b4a25'),
      oval(114, 84, 22, 4.5, '#c99a6a'),
    ),
  chai: () =>
    scene(
      '#f7e0cb',
      56,
      steam(102, 124, 146),
      path('M74 78H166L154 194C153 201 149 204 143 204H97C91 204 87 201 86 194Z', '#e9f0f2', faint(0.9)),
      path('M78 98H162L153 190C152 196 149 198 144 198H96C91 198 88 196 87 190Z', '#c98145'),
      path('M140 98H162L153 190C152 196 149 198 144 198H130Z', '#9f5c27', faint(0.55)),
      oval(120, 98, 42, 9, '#dfa06a'),
      line('M96 112L104 186M120 114V188M144 112L136 186', '#f3d3b4', 3),
      line('M75 80H165', WHITE, 5),
    ),
  cappuccino: () =>
    scene(
      '#eadfd6',
      84,
      steam(96, 132),
      cup(
        '#fbfaf8',
        '#d8d0c8',
        '#a9683a',
        path('M116 106C104 101 94 97 98 92S112 90 116 95C120 90 130 87 134 92S128 101 116 106Z', '#f6e6d3'),
      ),
    ),
  lassi: () =>
    scene(
      '#fdebc8',
      52,
      line('M138 92L160 26', '#e4574c', 8),
      path('M72 72H168L152 192C151 200 147 204 140 204H100C93 204 89 200 88 192Z', '#fbc24d'),
      path('M142 72H168L152 192C151 200 147 204 140 204H126Z', '#e0932a', faint(0.6)),
      oval(120, 72, 48, 13, '#fff3d6'),
      oval(120, 70, 38, 9, '#fffaf0'),
      ...[
        [104, 68],
        [120, 72],
        [132, 66],
        [112, 74],
      ].map(([x = 0, y = 0]) => turned(x, x, y, oval(x, y, 5, 2.6, '#7fae4e'))),
    ),

  dosa: () =>
    scene(
      '#f4e2cc',
      96,
      oval(120, 166, 102, 34, '#c9d2d8'),
      oval(120, 160, 102, 33, '#f3f6f8'),
      oval(120, 160, 84, 25, '#e2e8ec'),
      path('M34 144C40 118 62 112 84 112L196 120C212 122 214 150 198 152L70 168C48 170 34 164 34 144Z', '#dc9a42'),
      path('M34 144C40 132 58 130 84 132L204 138C204 146 202 152 198 152L70 168C48 170 34 164 34 144Z', '#b8742a', faint(0.6)),
      line('M66 122C100 118 150 124 188 130M58 134C80 130 120 134 150 136', '#f0bd74', 4),
      oval(82, 180, 20, 9, '#ffffff'),
      oval(82, 178, 15, 5.6, '#b6d48a'),
      oval(142, 182, 20, 9, '#ffffff'),
      oval(142, 180, 15, 5.6, '#d8612f'),
    ),
  samosa: () =>
    scene(
      '#f8e6c6',
      84,
      path('M150 66C156 62 162 64 166 70L214 164C218 174 214 182 204 182H110Z', '#c98a35'),
      path('M96 72C102 66 108 68 112 74L176 182C182 194 176 202 164 202H40C28 202 24 194 30 184Z', '#e3ab52'),
      path('M112 74L176 182C182 194 176 202 164 202H128C132 160 122 108 104 68 108 68 110 70 112 74Z', '#c3852e', faint(0.65)),
      line('M34 190C76 182 130 182 172 190', '#f3cb85', 5),
      ...[
        [76, 140],
        [92, 164],
        [66, 170],
        [102, 122],
      ].map(([x = 0, y = 0]) => oval(x, y, 4, 2.6, '#b97a26', faint(0.8))),
    ),

  'banyan-logo': () =>
    [
      '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480">',
      path('M112 204C116 170 112 150 104 132H136C128 150 124 170 128 204Z', '#1d1d1b'),
      ...[52, 76, 164, 188].map((x) => line(`M${x} 112V${x < 60 || x > 180 ? 176 : 196}`, '#1d1d1b', 6)),
      path(
        'M120 30C146 22 170 36 176 54 204 54 220 76 212 98 206 120 180 126 160 120 148 134 92 134 80 120 60 126 34 120 28 98 20 76 36 54 64 54 70 36 94 22 120 30Z',
        '#1d1d1b',
      ),
      line('M78 92C84 78 98 76 106 84M134 84C142 76 156 78 162 92M106 58C112 50 128 50 134 58', WHITE, 6),
      line('M36 208H204', '#1d1d1b', 8),
      '</svg>',
    ].join(''),
};

/** The drawing of this name as an SVG document, or null. */
export function drawingOf(name: string): string | null {
  return Object.hasOwn(DRAWINGS, name) ? (DRAWINGS[name]?.() ?? null) : null;
}

export const DRAWING_NAMES: readonly string[] = Object.keys(DRAWINGS);
