/** Sixteen numbers of a 4 × 4 matrix, column after column. */
export type MatrixValues = { [index: number]: number };

export const IDENTITY_3D: readonly number[] = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];

const scratch = new Float64Array(16);

/** Writes the product, which maps by the second matrix first; the target may be either of them. */
export function multiply(target: MatrixValues, first: MatrixValues, second: MatrixValues): void {
  for (let column = 0; column < 16; column += 4) {
    for (let row = 0; row < 4; row++) {
      scratch[column + row] =
        first[row] * second[column] +
        first[row + 4] * second[column + 1] +
        first[row + 8] * second[column + 2] +
        first[row + 12] * second[column + 3];
    }
  }
  copyScratch(target);
}

export function determinantOf(m: MatrixValues): number {
  return (
    m[0] * cofactor(m, 0, 0) +
    m[1] * cofactor(m, 0, 1) +
    m[2] * cofactor(m, 0, 2) +
    m[3] * cofactor(m, 0, 3)
  );
}

export function invert(m: MatrixValues, determinant: number): void {
  for (let column = 0; column < 4; column++) {
    for (let row = 0; row < 4; row++) {
      scratch[column * 4 + row] = cofactor(m, row, column) / determinant;
    }
  }
  copyScratch(m);
}

export function transpose(m: MatrixValues): void {
  for (let column = 0; column < 4; column++) {
    for (let row = 0; row < 4; row++) scratch[column * 4 + row] = m[row * 4 + column];
  }
  copyScratch(m);
}

function copyScratch(target: MatrixValues): void {
  for (let i = 0; i < 16; i++) target[i] = scratch[i];
}

/** The other three columns and rows are taken in a circle, which keeps the sign of the minor. */
function cofactor(m: MatrixValues, column: number, row: number): number {
  const a = ((column + 1) & 3) * 4;
  const b = ((column + 2) & 3) * 4;
  const c = ((column + 3) & 3) * 4;
  const x = (row + 1) & 3;
  const y = (row + 2) & 3;
  const z = (row + 3) & 3;
  const minor =
    m[a + x] * (m[b + y] * m[c + z] - m[b + z] * m[c + y]) +
    m[a + y] * (m[b + z] * m[c + x] - m[b + x] * m[c + z]) +
    m[a + z] * (m[b + x] * m[c + y] - m[b + y] * m[c + x]);
  return (column + row) & 1 ? -minor : minor;
}
