// What is used here of the usual JSON format for vector animations: shape layers of rectangles and ellipses that move, turn and grow.

export interface Still {
  readonly a: 0;
  readonly k: number | readonly number[];
}

export interface Frame {
  /** The time, in frames. */
  readonly t: number;
  readonly s: readonly number[];
  /** The easing of the way to the next frame: `o` at its start, `i` at its end. */
  readonly o?: { readonly x: readonly number[]; readonly y: readonly number[] };
  readonly i?: { readonly x: readonly number[]; readonly y: readonly number[] };
}

export interface Moving {
  readonly a: 1;
  readonly k: readonly Frame[];
}

/** `rc` is a rectangle, `el` an ellipse, `fl` a fill, `st` an outline, `gr` a group that shares them, `tr` where the group stands. */
export type Shape =
  | { readonly ty: 'rc'; readonly p: Still; readonly s: Still; readonly r: Still }
  | { readonly ty: 'el'; readonly p: Still; readonly s: Still }
  | { readonly ty: 'fl'; readonly c: Still; readonly o: Still }
  | { readonly ty: 'st'; readonly c: Still; readonly o: Still; readonly w: Still }
  | { readonly ty: 'gr'; readonly it: readonly Shape[] }
  | {
      readonly ty: 'tr';
      readonly p: Still;
      readonly a: Still;
      readonly s: Still;
      readonly r: Still;
      readonly o: Still;
    };

export interface Layer {
  readonly ty: 4;
  readonly nm: string;
  readonly ind: number;
  readonly ip: number;
  readonly op: number;
  readonly st: number;
  /** Opacity, turn, place, the point around which it turns, size. */
  readonly ks: {
    readonly o: Still;
    readonly r: Still | Moving;
    readonly p: Still | Moving;
    readonly a: Still;
    readonly s: Still | Moving;
  };
  readonly shapes: readonly Shape[];
}

export interface AnimationData {
  readonly v: string;
  /** Frames a second, first and last frame, width and height. */
  readonly fr: number;
  readonly ip: number;
  readonly op: number;
  readonly w: number;
  readonly h: number;
  readonly ddd: 0;
  readonly assets: readonly never[];
  /** Front to back. */
  readonly layers: readonly Layer[];
}
