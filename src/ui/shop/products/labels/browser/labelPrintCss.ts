import { screenCssOf } from '../../../../printing/browser/paperStyle.ts';
import type { LabelPreset } from '../labelPresets.ts';
import css from '../labels.css?inline';

/** Without a margin, since the printer's own would push the labels off their stickers. */
export const labelPrintCss = ({ isSheet, width, height }: LabelPreset): string =>
  `@page{size:${isSheet ? 'A4' : `${width}mm ${height}mm`};margin:0}${css}`;

/** In the preview, nothing else shows where a label of a roll ends. */
const EDGES = '.roll>*{outline:1px solid #c5ced5;content-visibility:auto;contain-intrinsic-size:auto calc(var(--h)*1mm)}';

export const labelScreenCss = screenCssOf(css) + EDGES;
