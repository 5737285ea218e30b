import type { PrintedCode } from './codes.ts';

export function CodePicture({ code: { width, height, viewBox, path } }: { readonly code: PrintedCode }) {
  return (
    <svg
      width={width}
      height={height}
      viewBox={viewBox}
      preserveAspectRatio="none"
      shapeRendering="crispEdges"
      aria-hidden="true"
    >
      <path d={path} />
    </svg>
  );
}
