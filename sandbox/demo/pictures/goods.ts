// Drawings of products in bags, bottles and boxes.

import { box, circle, type Drawings, faint, leaf, line, oval, path, scene, turned, WHITE } from './forms.ts';

/** A standing bag with a folded top and a label; `emblem` is drawn on the label. */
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

export const GOODS: Drawings = {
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
};
