/** Pictures for the demo's chats, painted when they are first needed: a sky, a sun, and hills. */
import { crc32, deflateSync } from "node:zlib";

type Color = readonly [red: number, green: number, blue: number];

interface View {
  width: number;
  height: number;
  sky: readonly [top: Color, horizon: Color];
  sun: Color;
  /** From the farthest to the nearest. */
  hills: readonly Color[];
}

const mix = (a: Color, b: Color, part: number): Color => [
  a[0] + (b[0] - a[0]) * part,
  a[1] + (b[1] - a[1]) * part,
  a[2] + (b[2] - a[2]) * part,
];

function colorAt({ width, height, sky, sun, hills }: View, x: number, y: number): Color {
  const across = x / width;
  const down = y / height;
  const hill = hills.findLastIndex((_, at) => {
    const wave = Math.sin(across * (5 + at * 2) + at * 2) + Math.sin(across * 13 + at) / 3;
    return down > 0.5 + at * 0.14 + wave * 0.05;
  });
  if (hill >= 0) return hills[hill] ?? sun;
  const fromSun = Math.hypot(x - width * 0.7, y - height * 0.3) / Math.min(width, height);
  return fromSun < 0.08 ? sun : mix(sky[0], sky[1], Math.min(1, down / 0.6));
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, "latin1"), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}

/** As PNG, in base64. */
function paint(view: View): string {
  const { width, height } = view;
  const rows = Buffer.alloc(height * (1 + width * 3));
  let at = 0;
  for (let y = 0; y < height; y += 1) {
    at += 1;
    for (let x = 0; x < width; x += 1) {
      for (const part of colorAt(view, x, y)) {
        rows[at] = part;
        at += 1;
      }
    }
  }
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  const chunks = [
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(rows)),
    chunk("IEND", Buffer.of()),
  ];
  return Buffer.concat([signature, ...chunks]).toString("base64");
}

const VIEWS = {
  morning: {
    width: 600,
    height: 400,
    sky: [
      [120, 170, 220],
      [250, 225, 190],
    ],
    sun: [255, 250, 225],
    hills: [
      [140, 170, 175],
      [90, 135, 125],
      [45, 95, 80],
    ],
  },
  evening: {
    width: 400,
    height: 560,
    sky: [
      [60, 50, 110],
      [250, 150, 110],
    ],
    sun: [255, 225, 170],
    hills: [
      [130, 80, 120],
      [85, 50, 95],
      [40, 28, 60],
    ],
  },
} satisfies Record<string, View>;

const painted = new Map<string, string>();

export function picture(name: keyof typeof VIEWS): string {
  const known = painted.get(name) ?? paint(VIEWS[name]);
  painted.set(name, known);
  return known;
}
