/** The twelve animals. `node scripts/avatars/render.mjs` makes the pictures that the app shows. */

const INK = "#1B1B22";

/** A white edge keeps each animal apart from the disc behind it, whatever its colour. */
const EDGE = `<filter id="edge" x="-10%" y="-10%" width="120%" height="120%">
  <feMorphology in="SourceAlpha" operator="dilate" radius="4.5" result="wide"/>
  <feFlood flood-color="#FFFFFF"/><feComposite in2="wide" operator="in" result="white"/>
  <feMerge><feMergeNode in="white"/><feMergeNode in="SourceGraphic"/></feMerge>
</filter>`;

export const picture = (drawing) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><defs>${EDGE}</defs><g filter="url(#edge)">${drawing}</g></svg>`;

const oval = (x, y, rx, ry, fill, more = "") =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;
const shape = (d, fill) => `<path d="${d}" fill="${fill}"/>`;
const line = (d, width = 4, color = INK) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/** The same on the left and on the right. */
const both = (half) => `${half}<g transform="translate(200) scale(-1 1)">${half}</g>`;

const eye = (x, y, size = 9) =>
  `${oval(x, y, size * 0.82, size, INK)}${oval(x + size * 0.3, y - size * 0.35, size * 0.28, size * 0.3, "#FFFFFF")}`;
const eyes = (apart, y, size) => eye(100 - apart, y, size) + eye(100 + apart, y, size);
const cheeks = (apart, y) => both(oval(100 - apart, y, 10, 6.5, "#FF7A6B", 'opacity="0.45"'));
const smile = (y, width = 9) =>
  line(
    `M${100 - width} ${y}Q${100 - width / 2} ${y + 8} 100 ${y}Q${100 + width / 2} ${y + 8} ${100 + width} ${y}`,
  );
const nose = (y, color = INK) =>
  shape(`M90 ${y}Q100 ${y - 6} 110 ${y}Q107 ${y + 10} 100 ${y + 11}Q93 ${y + 10} 90 ${y}Z`, color);

const roundEars = (outer, inner) => both(oval(50, 56, 22, 22, outer) + oval(52, 58, 12, 12, inner));
const pointedEars = (outer, inner) =>
  both(
    shape("M38 92Q28 38 44 22Q72 34 86 62Z", outer) +
      shape("M48 76Q42 48 50 38Q66 46 74 62Z", inner),
  );
const HEAD =
  "M100 42C148 42 172 74 172 112C172 152 140 176 100 176C60 176 28 152 28 112C28 74 52 42 100 42Z";

const rosette = (x, y, r) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="#E08A2A" stroke="#5B3413" stroke-width="4" stroke-dasharray="${r * 1.6} 4"/>`;

export const ANIMALS = {
  onca:
    roundEars("#F4A93C", "#5B3413") +
    shape(HEAD, "#FBBF55") +
    both(rosette(50, 96, 7) + rosette(68, 66, 6) + rosette(46, 128, 6)) +
    rosette(100, 62, 6) +
    oval(100, 142, 34, 25, "#FFF3DC") +
    eyes(28, 106, 10) +
    nose(126, "#7A3B2A") +
    smile(146) +
    both(line("M62 140L38 136M62 148L40 152", 3, "#8A5A2B")),
  coruja:
    both(shape("M44 84Q30 46 40 26Q66 34 88 52Z", "#7D5539")) +
    shape(HEAD, "#9C6E4E") +
    oval(100, 160, 40, 20, "#C99B72") +
    both(oval(68, 102, 35, 36, "#FFEFD6") + oval(68, 102, 24, 25, "#FFC14D")) +
    eyes(32, 102, 15) +
    shape("M100 112L112 126Q106 142 100 146Q94 142 88 126Z", "#F58A1F") +
    line("M84 164Q88 170 92 164M96 168Q100 174 104 168M108 164Q112 170 116 164", 3, "#7D5539"),
  tucano:
    shape(
      "M84 34C128 34 148 66 144 104C142 146 118 178 78 178C42 178 26 148 28 108C30 66 48 34 84 34Z",
      "#23252F",
    ) +
    shape("M60 104C58 132 70 158 96 160C122 158 130 128 122 100Z", "#FFF6DF") +
    shape("M104 72C150 58 188 78 190 112C172 122 132 124 106 116Z", "#FF9A2E") +
    shape("M164 68C182 78 190 94 190 112C182 116 172 118 164 119Q174 92 164 68Z", "#23252F") +
    line("M108 98Q146 100 186 108", 3, "#D26A12") +
    oval(84, 82, 19, 19, "#55B7F3") +
    eye(85, 82, 10) +
    line("M70 36Q66 22 76 16M84 34Q84 22 92 18", 5, "#23252F"),
  tartaruga:
    oval(100, 120, 84, 62, "#2F8F62") +
    oval(100, 112, 74, 52, "#5CC08A") +
    line("M58 74L76 104L52 138M142 74L124 104L148 138M76 104H124", 5, "#2F8F62") +
    shape(
      "M100 62C134 62 150 84 150 116C150 150 130 176 100 176C70 176 50 150 50 116C50 84 66 62 100 62Z",
      "#B6E58A",
    ) +
    eyes(24, 112, 11) +
    cheeks(38, 134) +
    oval(94, 126, 2.2, 2.8, "#5F8F3C") +
    oval(106, 126, 2.2, 2.8, "#5F8F3C") +
    line("M80 142Q100 160 120 142"),
  golfinho:
    shape("M92 40Q104 8 132 14Q124 32 128 50Z", "#3E7FC4") +
    shape(HEAD, "#5AA2E6") +
    shape(
      "M44 138C60 118 140 118 156 138C148 162 126 176 100 176C74 176 52 162 44 138Z",
      "#E4F3FF",
    ) +
    oval(100, 136, 40, 21, "#7DB9F0") +
    eyes(40, 98, 10) +
    cheeks(56, 122) +
    line("M68 138Q100 160 132 138"),
  raposa:
    pointedEars("#EE7B30", "#7B3A1B") +
    shape(
      "M100 46C142 46 170 74 174 108C156 128 138 170 100 178C62 170 44 128 26 108C30 74 58 46 100 46Z",
      "#F58B3C",
    ) +
    both(shape("M27 108C46 102 74 112 92 138L100 178C62 170 44 128 27 108Z", "#FFF4E6")) +
    eyes(28, 104, 10) +
    nose(138) +
    line("M100 150V157", 3.5) +
    smile(157, 8),
  pinguim:
    shape(HEAD, "#2B3550") +
    both(shape("M100 78C88 58 52 62 46 98C42 136 66 168 100 170Z", "#FFFFFF")) +
    eyes(26, 104, 10) +
    cheeks(40, 126) +
    shape("M80 122Q100 108 120 122Q110 142 100 144Q90 142 80 122Z", "#FFA52E") +
    line("M82 123Q100 130 118 123", 3, "#D9771A"),
  coelho:
    both(
      shape("M62 74C42 40 40 8 56 6C74 4 88 34 90 66Z", "#F2EDE9") +
        shape("M66 64C54 42 52 20 59 18C68 17 78 38 80 60Z", "#FFB3B3"),
    ) +
    shape(
      "M100 56C146 56 166 84 166 118C166 154 136 176 100 176C64 176 34 154 34 118C34 84 54 56 100 56Z",
      "#FBF7F4",
    ) +
    eyes(28, 108, 10) +
    cheeks(42, 132) +
    nose(124, "#FF8A94") +
    smile(144) +
    shape("M93 150H107V160Q100 164 93 160Z", "#FFFFFF") +
    line("M93 150V160M100 150V161M107 150V160", 2, "#CFC6C0"),
  foca:
    shape(HEAD, "#8FA3B8") +
    both(oval(56, 70, 5, 4, "#6F8498") + oval(70, 60, 4, 3, "#6F8498")) +
    both(oval(83, 138, 23, 20, "#E9F0F6")) +
    eyes(34, 102, 13) +
    nose(118) +
    smile(140, 10) +
    both(line("M70 136L40 130M70 144L42 148", 3, "#5F7285")),
  lobo:
    pointedEars("#6C7788", "#3D4553") +
    shape(
      "M100 44C142 44 166 70 170 104L178 132L156 138C144 160 124 178 100 178C76 178 56 160 44 138L22 132L30 104C34 70 58 44 100 44Z",
      "#8793A5",
    ) +
    shape(
      "M100 96C116 96 142 110 150 134C140 158 122 174 100 174C78 174 60 158 50 134C58 110 84 96 100 96Z",
      "#EEF2F6",
    ) +
    both(shape("M54 92Q70 80 88 92", "#EEF2F6")) +
    eyes(28, 106, 10) +
    nose(132) +
    smile(152),
  sapo:
    both(oval(60, 58, 26, 27, "#4CAF50") + oval(60, 56, 18, 19, "#FFFFFF")) +
    shape(
      "M100 62C150 62 178 86 178 120C178 154 144 174 100 174C56 174 22 154 22 120C22 86 50 62 100 62Z",
      "#66C75B",
    ) +
    shape(
      "M48 140C70 158 130 158 152 140C146 162 124 174 100 174C76 174 54 162 48 140Z",
      "#D8F5B0",
    ) +
    eyes(40, 58, 11) +
    cheeks(58, 122) +
    oval(93, 106, 2.4, 3, "#2E7D32") +
    oval(107, 106, 2.4, 3, "#2E7D32") +
    line("M50 126Q100 160 150 126", 5),
  abelha:
    both(oval(42, 92, 26, 38, "#DDF1FF", 'transform="rotate(-28 42 92)"')) +
    line("M80 50Q72 24 56 22M120 50Q128 24 144 22", 5) +
    oval(55, 22, 7, 7, INK) +
    oval(145, 22, 7, 7, INK) +
    shape(
      "M100 44C140 44 160 74 160 112C160 152 134 178 100 178C66 178 40 152 40 112C40 74 60 44 100 44Z",
      "#FFCB3D",
    ) +
    shape("M43 134Q100 152 157 134Q153 148 146 156Q100 170 54 156Q47 148 43 134Z", "#3A2A1C") +
    shape("M64 166Q100 178 136 166Q120 178 100 178Q80 178 64 166Z", "#3A2A1C") +
    eyes(26, 98, 11) +
    cheeks(40, 118) +
    line("M88 116Q100 128 112 116"),
};
