/**
 * The soft outline of a bot's avatar. Its shape and its slight wobble follow from the bot's id, so
 * that a bot looks the same on every device without a picture being stored.
 */

type Point = readonly [x: number, y: number];

/**
 * Has to equal the number of SHAPES, as both the family and the path take the seed modulo this.
 */
export const ORGANIC_AVATAR_FAMILY_COUNT = 10;
/**
 * The heart's place in SHAPES, which has to change along with it.
 */
export const ORGANIC_AVATAR_HEART_FAMILY = 6;

/**
 * Gives a whole number from 0 to 2^31. For "ab" it is 97 * 31 + 98 = 3105, which makes family 5,
 * the rounded square.
 */
export function avatarIdentitySeed(text: string): number {
  let hash = 0;
  for (let at = 0; at < text.length; at += 1) {
    // The sum wraps to 32 bits, so long texts stay exact. Any change to this step gives existing
    // bots another avatar.
    hash = (Math.imul(hash, 31) + text.charCodeAt(at)) | 0;
  }
  return Math.abs(hash);
}

export const organicAvatarFamily = (text: string) =>
  avatarIdentitySeed(text) % ORGANIC_AVATAR_FAMILY_COUNT;

/** Two families look alike and count as one look. */
export const organicAvatarLook = (family: number) => (family === 8 ? 2 : family);

/**
 * Leaves out the heart, 6, and family 8, which counts as look 2.
 */
export const ORGANIC_AVATAR_LOOKS: readonly number[] = [0, 1, 2, 3, 4, 5, 7, 9];

/** A text whose avatar is of the given family, from 0 to 9. */
export function organicAvatarSampleIdentity(family: number): string {
  // Attempts 0 to 9 differ only in their last digit, so their hashes are neighbours and one of
  // them normally fits. A family outside 0 to 9 would never be met, and the loop would not end.
  for (let attempt = 0; ; attempt += 1) {
    const identity = `look-${family}-${attempt}`;
    if (organicAvatarFamily(identity) === family) return identity;
  }
}

function around(count: number, point: (angle: number) => Point): Point[] {
  // The full turn itself is left out, since the outline closes by itself and would otherwise hold
  // its first point twice.
  return Array.from({ length: count }, (_, at) => point((at / count) * Math.PI * 2));
}

const flower = (petals: number, radius: number, depth: number) => (angle: number) => {
  // The cosine peaks once per petal: with radius 44 and depth 5, the reach swings between 39 and
  // 49.
  const reach = radius + Math.cos(petals * angle) * depth;
  return [Math.cos(angle) * reach, Math.sin(angle) * reach] as const;
};

const roundedSquare = (angle: number): Point => {
  // The root pushes values outwards, which turns a circle into a square with round corners: at 45
  // degrees 0.71 becomes 0.84, so x is about 38.7 instead of 32.5. The sign is put back
  // afterwards, as a negative number has no real root.
  const along = (part: number) => Math.sign(part) * Math.sqrt(Math.abs(part));
  return [along(Math.cos(angle)) * 46, along(Math.sin(angle)) * 43];
};

/** By family. Corners are cut as often as the shape needs. */
const SHAPES: readonly { points: readonly Point[]; cuts: number }[] = [
  // cloud
  {
    points: [
      [-43, 22],
      [-51, 16],
      [-53, 6],
      [-49, -4],
      [-40, -12],
      [-30, -13],
      [-27, -24],
      [-18, -34],
      [-6, -36],
      [4, -32],
      [12, -42],
      [25, -45],
      [37, -38],
      [43, -27],
      [42, -17],
      [51, -11],
      [56, 0],
      [54, 12],
      [46, 20],
      [30, 24],
      [0, 25],
      [-29, 25],
    ],
    cuts: 2,
  },
  // drop
  {
    points: [
      [0, -52],
      [12, -35],
      [28, -17],
      [39, 2],
      [42, 21],
      [34, 38],
      [19, 49],
      [0, 52],
      [-19, 49],
      [-34, 38],
      [-42, 21],
      [-39, 2],
      [-28, -17],
      [-12, -35],
    ],
    cuts: 2,
  },
  // blob
  {
    points: [
      [-42, -23],
      [-27, -40],
      [-7, -46],
      [14, -40],
      [33, -27],
      [46, -8],
      [46, 14],
      [35, 34],
      [14, 46],
      [-8, 46],
      [-29, 38],
      [-43, 21],
      [-48, 0],
    ],
    cuts: 2,
  },
  { points: around(40, flower(5, 44, 5)), cuts: 1 },
  { points: around(36, flower(6, 43, 7)), cuts: 1 },
  { points: around(32, roundedSquare), cuts: 1 },
  // heart
  {
    points: [
      [0, 48],
      [-14, 36],
      [-32, 20],
      [-45, 0],
      [-43, -20],
      [-29, -36],
      [-10, -39],
      [0, -27],
      [10, -39],
      [29, -36],
      [43, -20],
      [45, 0],
      [32, 20],
      [14, 36],
    ],
    cuts: 2,
  },
  // bell
  {
    points: [
      [-48, 35],
      [-38, 22],
      [-34, -8],
      [-27, -31],
      [-12, -44],
      [0, -48],
      [12, -44],
      [27, -31],
      [34, -8],
      [38, 22],
      [48, 35],
      [26, 42],
      [0, 44],
      [-26, 42],
    ],
    cuts: 2,
  },
  // pebble
  {
    points: [
      [-45, -19],
      [-28, -38],
      [-4, -46],
      [22, -41],
      [42, -25],
      [49, -2],
      [42, 23],
      [22, 42],
      [-4, 47],
      [-29, 38],
      [-46, 18],
      [-50, 0],
    ],
    cuts: 2,
  },
  // mushroom
  {
    points: [
      [-50, 0],
      [-45, -20],
      [-30, -38],
      [0, -48],
      [30, -38],
      [45, -20],
      [50, 0],
      [35, 10],
      [18, 12],
      [16, 38],
      [0, 46],
      [-16, 38],
      [-18, 12],
      [-35, 10],
    ],
    cuts: 2,
  },
];

/** The outline as SVG path data, in a view box of -60, -60, 120, 120. */
export function organicAvatarPath(seed: number, phase = 0): string {
  // A seed such as -3 finds no shape and falls back to the rounded square.
  const family = SHAPES[seed % ORGANIC_AVATAR_FAMILY_COUNT] ?? SHAPES[5];
  if (!family) return "";
  // The phase is in radians and shifts only the wobble; the family depends on the seed alone.
  const angle = ((seed % 360) * Math.PI) / 180 + phase;
  // The wobble stays small, so that the shape remains recognisable: 3.5% in width, 2.5% in height,
  // and a slant that moves a point at y = 50 by at most 1.25.
  const width = 1 + Math.sin(angle) * 0.035;
  const height = 1 + Math.cos(angle) * 0.025;
  const shear = Math.sin(angle * 1.7) * 0.025;
  let points: Point[] = family.points.map(([x, y]) => [x * width + y * shear, y * height]);
  // Each round doubles the points: the cloud goes from 22 to 44 to 88.
  for (let cut = 0; cut < family.cuts; cut += 1) points = withCutCorners(points);
  return smoothPath(points);
}

const mix = (a: Point, b: Point, part: number): Point => [
  a[0] * (1 - part) + b[0] * part,
  a[1] * (1 - part) + b[1] * part,
];

/**
 * Replaces each corner by two points on the edge that follows it: from (0, 0) to (8, 0) they are
 * (2, 0) and (6, 0). The modulo joins the last point to the first, so the outline stays closed.
 */
function withCutCorners(points: readonly Point[]): Point[] {
  return points.flatMap((point, at) => {
    const next = points[(at + 1) % points.length] ?? point;
    return [mix(point, next, 0.25), mix(point, next, 0.75)];
  });
}

/** A closed curve through all points. */
function smoothPath(points: readonly Point[]): string {
  // Index -1 gives the last point, and indexes past the end start again at the first.
  const point = (at: number) => points.at(at % points.length) ?? ([0, 0] as const);
  // Moves a point by a sixth of the way between its two neighbours: (0, 0) and (12, 6) move it by
  // (2, 1). Curves that meet in a point thus share one direction there and leave no kink.
  const offset = (from: Point, a: Point, b: Point): Point => [
    from[0] + (b[0] - a[0]) / 6,
    from[1] + (b[1] - a[1]) / 6,
  ];
  const segments = points.map((from, at) => {
    const [before, to, after] = [point(at - 1), point(at + 1), point(at + 2)];
    // The second handle takes its neighbours in reverse, because it has to point back from the
    // segment's end.
    const curve = [offset(from, before, to), offset(to, after, from), to];
    return `C${curve.map(written).join(" ")}`;
  });
  // The last segment already ends in the first point, so closing the path adds no visible line.
  return `M${written(point(0))}${segments.join("")}Z`;
}

/**
 * Two decimals keep the path short. Halves go up, also below zero: 0.125 becomes 0.13, and -0.125
 * becomes -0.12.
 */
const written = (point: Point) =>
  point.map((value) => String(Math.floor(value * 100 + 0.5) / 100 || 0)).join(" ");
