/** The mascot's drawings. `node scripts/mascot/render.mjs` makes the pictures of them that the app shows. */

const INK = "#101014";

/** What every drawing may paint with. */
const PAINTS = `<defs>
  <radialGradient id="skin" cx="0.4" cy="0.3" r="0.8">
    <stop offset="0" stop-color="#FFFDF9"/>
    <stop offset="0.5" stop-color="#FFEEDC"/>
    <stop offset="0.86" stop-color="#FFCFA8"/>
    <stop offset="1" stop-color="#F9B486"/>
  </radialGradient>
  <linearGradient id="limb" x1="0" y1="0" x2="0" y2="1">
    <stop offset="0" stop-color="#FFE6CF"/>
    <stop offset="1" stop-color="#FBBE92"/>
  </linearGradient>
  <radialGradient id="light" cx="0.38" cy="0.32" r="0.75">
    <stop offset="0" stop-color="#FFE9A8"/>
    <stop offset="0.55" stop-color="#FFB938"/>
    <stop offset="1" stop-color="#F58A1F"/>
  </radialGradient>
  <radialGradient id="halo">
    <stop offset="0.3" stop-color="#FFB938" stop-opacity="0.42"/>
    <stop offset="1" stop-color="#FFB938" stop-opacity="0"/>
  </radialGradient>
  <radialGradient id="moon" cx="0.4" cy="0.35" r="0.7">
    <stop offset="0" stop-color="#FFF3CF"/>
    <stop offset="1" stop-color="#FFCF6B"/>
  </radialGradient>
  <linearGradient id="screen" x1="0" y1="0" x2="0" y2="1">
    <stop offset="0" stop-color="#33406B"/>
    <stop offset="1" stop-color="#1C2440"/>
  </linearGradient>
  <linearGradient id="blue" x1="0" y1="0" x2="0" y2="1">
    <stop offset="0" stop-color="#6FA8FF"/>
    <stop offset="1" stop-color="#3B7BEA"/>
  </linearGradient>
</defs>`;

const BODY =
  "M120 58C160 58 187 94 190 140C193 186 172 212 120 212C68 212 47 186 50 140C53 94 80 58 120 58Z";

const antenna = (lit = true) => `
  <path d="M119 62C117 48 121 38 133 33" fill="none" stroke="#F0A877" stroke-width="6" stroke-linecap="round"/>
  ${lit ? `<circle cx="137" cy="30" r="24" fill="url(#halo)"/>` : ""}
  <circle cx="137" cy="30" r="10.5" fill="${lit ? "url(#light)" : "#E3A57C"}"/>
  <ellipse cx="133.5" cy="26" rx="3" ry="2.2" fill="#FFFFFF" opacity="${lit ? 0.85 : 0.4}"/>`;

const body = `
  <ellipse cx="92" cy="211" rx="20" ry="11" fill="#F2A676"/>
  <ellipse cx="148" cy="211" rx="20" ry="11" fill="#F2A676"/>
  <path d="${BODY}" fill="url(#skin)"/>
  <ellipse cx="88" cy="88" rx="17" ry="9" transform="rotate(-38 88 88)" fill="#FFFFFF" opacity="0.75"/>`;

const cheeks = `
  <ellipse cx="80" cy="146" rx="11" ry="7" fill="#FF8D6B" opacity="0.42"/>
  <ellipse cx="160" cy="146" rx="11" ry="7" fill="#FF8D6B" opacity="0.42"/>`;

const EYES = {
  open: ([dx = 0, dy = 0] = []) =>
    [98, 130]
      .map(
        (x) => `<rect x="${x + dx}" y="${106 + dy}" width="12" height="34" rx="6" fill="${INK}"/>
    <circle cx="${x + dx + 7.6}" cy="${114 + dy}" r="2.8" fill="#FFFFFF"/>`,
      )
      .join(""),
  happy: () => arcs("M93 130C96 117 110 117 113 130", "M127 130C130 117 144 117 147 130"),
  asleep: () => arcs("M92 124C96 134 109 134 113 124", "M127 124C131 134 144 134 148 124"),
};

const arcs = (...paths) =>
  paths
    .map(
      (d) =>
        `<path d="${d}" fill="none" stroke="${INK}" stroke-width="6.5" stroke-linecap="round"/>`,
    )
    .join("");

const MOUTHS = {
  smile: `<path d="M111 150C115 157 125 157 129 150" fill="none" stroke="${INK}" stroke-width="4.6" stroke-linecap="round"/>`,
  laugh: `<path d="M107 147C107 167 133 167 133 147Z" fill="#6B2A2A" stroke="${INK}" stroke-width="3" stroke-linejoin="round"/>
    <path d="M112 159C116 153 124 153 128 159C124 163 116 163 112 159Z" fill="#FF8D7A"/>`,
  small: `<ellipse cx="120" cy="152" rx="4.4" ry="5" fill="#6B2A2A"/>`,
  thinking: `<path d="M112 150C117 153 123 152 128 148" fill="none" stroke="${INK}" stroke-width="4.6" stroke-linecap="round"/>`,
};

const face = ({ eyes = "open", look, mouth = "smile" } = {}) =>
  cheeks + EYES[eyes](look) + MOUTHS[mouth];

/** A round-ended arm along a curve, with the body's outline colour around it. */
const arm = (d, width = 21) => `
  <path d="${d}" fill="none" stroke="#F6B185" stroke-width="${width}" stroke-linecap="round"/>
  <path d="${d}" fill="none" stroke="#FFE3CB" stroke-width="${width - 5}" stroke-linecap="round"/>`;

const ground = `<ellipse cx="120" cy="220" rx="66" ry="7" fill="#2A1608" opacity="0.13"/>`;
const spark = (x, y, size, fill = "#FFB938") =>
  `<path transform="translate(${x} ${y}) scale(${size})" d="M0-10C1.5-3 3-1.5 10 0C3 1.5 1.5 3 0 10C-1.5 3-3 1.5-10 0C-3-1.5-1.5-3 0-10Z" fill="${fill}"/>`;

const PEBBLE =
  "M-42-23C-34-42-14-48 8-46C32-43 48-22 48 4C48 32 30 50 0 50C-30 50-48 34-49 6C-49-6-47-14-42-23Z";
const DROP =
  "M0-54C6-54 10-46 18-34C32-16 44-2 44 18C44 40 24 54 0 54C-24 54-44 40-44 18C-44-2-32-16-18-34C-10-46-6-54 0-54Z";

export const POSES = {
  idle: `${ground}${antenna()}${arm("M58 158C44 166 40 178 44 190")}
    ${arm("M180 140C200 132 210 116 208 98")}${body}${face()}
    <path d="M222 78C228 82 231 88 231 95M214 66C226 66 240 76 243 90" transform="translate(-6 4)" fill="none" stroke="#F5A03C" stroke-width="4" stroke-linecap="round" opacity="0.75"/>`,

  browsing: `${ground}${antenna()}${body}${face({ look: [0, 10], mouth: "small" })}
    <g transform="translate(0 4)">
      <path d="M120 176C104 164 80 162 62 168V212C80 206 104 208 120 219C136 208 160 206 178 212V168C160 162 136 164 120 176Z" fill="url(#blue)"/>
      <path d="M120 172C106 161 84 159 68 164V204C84 200 106 203 120 213C134 203 156 200 172 204V164C156 159 134 161 120 172Z" fill="#FFFDF8"/>
      <path d="M120 172V213" stroke="#D9D2C6" stroke-width="2.5"/>
      <path d="M78 173C88 171 98 173 108 178M78 183C88 181 98 183 108 188M78 193C86 191 92 192 100 195M162 173C152 171 142 173 132 178M162 183C152 181 142 183 132 188M162 193C154 191 148 192 140 195" fill="none" stroke="#B9C3DA" stroke-width="3" stroke-linecap="round"/>
    </g>
    ${arm("M56 164C50 174 52 186 62 192", 19)}${arm("M184 164C190 174 188 186 178 192", 19)}`,

  terminal: `${ground}${antenna()}${body}${face({ look: [0, 6] })}
    <rect x="66" y="160" width="108" height="58" rx="9" fill="url(#screen)"/>
    <rect x="66" y="160" width="108" height="58" rx="9" fill="none" stroke="#5A6A9C" stroke-width="2"/>
    <path d="M98 179L109 189L98 199" fill="none" stroke="#7CE0B0" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>
    <path d="M117 200H137" stroke="#FFFFFF" stroke-width="6" stroke-linecap="round"/>
    <rect x="54" y="214" width="132" height="8" rx="4" fill="#8794BF"/>
    ${arm("M54 168C47 182 50 198 62 206", 19)}${arm("M186 168C193 182 190 198 178 206", 19)}`,

  call: `${ground}${antenna()}${arm("M58 158C44 166 40 178 44 190")}${arm("M182 158C196 166 200 178 196 190")}${body}
    ${face({ eyes: "happy", mouth: "laugh" })}
    <path d="M55 124C50 40 190 40 185 124" fill="none" stroke="#33406B" stroke-width="8" stroke-linecap="round"/>
    <rect x="42" y="112" width="21" height="40" rx="10.5" fill="url(#blue)"/>
    <rect x="177" y="112" width="21" height="40" rx="10.5" fill="url(#blue)"/>
    <path d="M188 150C188 172 170 176 148 173" fill="none" stroke="#33406B" stroke-width="5" stroke-linecap="round"/>
    <rect x="137" y="167" width="17" height="11" rx="5.5" fill="#33406B"/>
    <path d="M212 118C219 126 219 138 212 146M223 108C235 122 235 142 223 156" fill="none" stroke="#3B7BEA" stroke-width="4.5" stroke-linecap="round" opacity="0.8"/>`,

  team: `<ellipse cx="120" cy="222" rx="108" ry="7" fill="#2A1608" opacity="0.13"/>
    <g transform="translate(24 46) scale(0.8)">${antenna()}${body}${face({ eyes: "happy" })}</g>
    ${friend({ x: 42, y: 184, size: 0.72, color: "#8B5CF6", shine: "#B9A0FF", d: PEBBLE })}
    ${friend({ x: 199, y: 180, size: 0.74, color: "#10B981", shine: "#7BE7C2", d: DROP })}`,

  night: `<circle cx="196" cy="50" r="25" fill="url(#moon)"/>
    ${spark(38, 66, 0.8, "#FFCF6B")}${spark(214, 106, 0.5, "#FFCF6B")}${spark(64, 30, 0.5, "#FFCF6B")}
    ${ground}${body}
    ${cheeks}${EYES.asleep()}${MOUTHS.small}
    <path d="M64 106C66 62 104 40 140 46C166 50 190 66 200 98C202 104 200 108 196 108C186 92 174 88 172 92C176 96 178 102 178 106C142 90 100 90 64 106Z" fill="url(#blue)"/>
    <path d="M62 108C98 90 144 90 180 108" fill="none" stroke="#DCE8FF" stroke-width="15" stroke-linecap="round"/>
    <circle cx="199" cy="110" r="11" fill="#DCE8FF"/>
    ${arm("M62 176C76 192 92 194 104 190", 19)}${arm("M178 176C164 192 148 194 136 190", 19)}
    <path d="M26 122H40L26 138H40M10 96H20L10 108H20" fill="none" stroke="#7C8FC9" stroke-width="4.5" stroke-linecap="round" stroke-linejoin="round"/>`,

  done: `${spark(34, 62, 1.2)}${spark(206, 48, 1)}${spark(24, 128, 0.6, "#3B7BEA")}${spark(220, 132, 0.7, "#10B981")}
    <circle cx="62" cy="34" r="5" fill="#10B981"/><circle cx="184" cy="22" r="4.5" fill="#8B5CF6"/><circle cx="222" cy="84" r="4" fill="#FF8D6B"/>
    ${ground}${antenna()}${arm("M62 142C42 132 34 114 38 94")}${arm("M178 142C198 132 206 114 202 94")}${body}
    ${face({ eyes: "happy", mouth: "laugh" })}`,

  decision: `${ground}${antenna()}${arm("M58 158C44 166 40 178 44 190")}${body}${face({ look: [4, -8], mouth: "thinking" })}
    ${arm("M187 170C188 196 156 196 142 172", 19)}
    <g transform="rotate(-10 36 74)"><rect x="10" y="50" width="50" height="50" rx="15" fill="#18A56B"/><path d="M24 76L32 84L47 67" fill="none" stroke="#FFFFFF" stroke-width="6.5" stroke-linecap="round" stroke-linejoin="round"/></g>
    <g transform="rotate(10 206 74)"><rect x="180" y="50" width="50" height="50" rx="15" fill="#E5484D"/><path d="M196 66L214 84M214 66L196 84" fill="none" stroke="#FFFFFF" stroke-width="6.5" stroke-linecap="round"/></g>`,
};

/** One of the bots that the mascot works with, with the eyes that all of them have. */
function friend({ x, y, size, color, shine, d }) {
  return `<g transform="translate(${x} ${y}) scale(${size})">
    <path d="${d}" fill="${color}"/>
    <ellipse cx="-20" cy="-24" rx="11" ry="6" transform="rotate(-35 -20 -24)" fill="${shine}" opacity="0.8"/>
    <rect x="-16" y="-14" width="9" height="26" rx="4.5" fill="${INK}"/><rect x="7" y="-14" width="9" height="26" rx="4.5" fill="${INK}"/>
  </g>`;
}

/** Only what an avatar of a few points can show: larger eyes, no arms. */
export const HEAD = `<g transform="translate(0 -6)">${antenna()}
  <path d="M120 56C172 56 204 92 204 140C204 190 172 216 120 216C68 216 36 190 36 140C36 92 68 56 120 56Z" fill="url(#skin)"/>
  <ellipse cx="80" cy="88" rx="20" ry="10" transform="rotate(-38 80 88)" fill="#FFFFFF" opacity="0.75"/>
  <ellipse cx="68" cy="160" rx="14" ry="9" fill="#FF8D6B" opacity="0.45"/><ellipse cx="172" cy="160" rx="14" ry="9" fill="#FF8D6B" opacity="0.45"/>
  <rect x="87" y="106" width="18" height="46" rx="9" fill="${INK}"/><rect x="135" y="106" width="18" height="46" rx="9" fill="${INK}"/>
  <circle cx="98" cy="117" r="4" fill="#FFFFFF"/><circle cx="146" cy="117" r="4" fill="#FFFFFF"/>
  <path d="M108 168C113 177 127 177 132 168" fill="none" stroke="${INK}" stroke-width="6.5" stroke-linecap="round"/></g>`;

export const picture = (drawing) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240">${PAINTS}${drawing}</svg>`;

/** The head where the launcher, which cuts an icon's edges off, surely shows it. */
const onIcon = (drawing) => `<g transform="translate(59.5 70.2) scale(0.504)">${drawing}</g>`;

export const ICON = onIcon(HEAD);

/** For the start, on the screen's own colour: the build paints all that is half transparent dark. */
export const SPLASH = `<rect width="240" height="240" fill="#FCFCFC"/>${ICON}`;

/** The launcher and the app itself paint this one in a colour of theirs. */
export const ICON_OUTLINE = onIcon(`
  <mask id="cut"><rect width="240" height="240" fill="#FFFFFF"/>
    <rect x="86" y="100" width="20" height="48" rx="10"/><rect x="134" y="100" width="20" height="48" rx="10"/>
  </mask>
  <g transform="translate(0 -6)">
    <path d="M119 62C117 48 121 38 133 33" fill="none" stroke="#000000" stroke-width="9"/>
    <circle cx="137" cy="30" r="14"/>
  </g>
  <path d="M120 50C172 50 204 86 204 134C204 184 172 210 120 210C68 210 36 184 36 134C36 86 68 50 120 50Z" mask="url(#cut)"/>`);
