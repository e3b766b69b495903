/** What the colouring of code knows of each language. Names and short names lead to the same. */

export interface CodeLanguage {
  /** What makes the rest of its line a comment, as a regular expression. */
  comment?: string;
  /** What opens text or comments that may go on over lines, and what closes them. */
  blocks?: Readonly<Record<string, string>>;
  keywords?: ReadonlySet<string>;
  ignoresCase?: true;
  /** Rust marks lifetimes with a single quote. */
  quotes?: string;
  /** Lists of names and values, where names may hold points and dashes. */
  isSettings?: true;
  /** Tags and attributes, with prose between them. */
  isMarkup?: true;
  /** Added and removed lines. */
  isDiff?: true;
}

const words = (list: string): ReadonlySet<string> => new Set(list.split(" "));

const C_COMMENTS = { "/*": "*/" };
const cLike = (keywords: string, blocks: Record<string, string> = {}): CodeLanguage => ({
  comment: "//",
  blocks: { ...C_COMMENTS, ...blocks },
  keywords: words(`break case continue default do else for if return switch while ${keywords}`),
});

const OBJECTS =
  "abstract class enum extends final finally import instanceof interface new package private protected public static super this throw throws try catch void";
const C =
  "auto char const double enum extern float goto inline int long register short signed sizeof static struct typedef union unsigned void volatile";

const JAVASCRIPT = cLike(
  "as async await catch class const declare delete enum export extends finally from function get implements import in infer instanceof interface is keyof let namespace new of private protected public readonly satisfies set static super this throw try type typeof var void yield",
  { "`": "`" },
);
const PYTHON: CodeLanguage = {
  comment: "#",
  blocks: { '"""': '"""', "'''": "'''" },
  keywords: words(
    "and as assert async await break case class continue def del elif else except finally for from global if import in is lambda match nonlocal not or pass raise return self try while with yield",
  ),
};
const SHELL: CodeLanguage = {
  comment: "(?<![^\\s])#",
  keywords: words(
    "alias case cd do done echo elif else esac eval exec exit export fi for function if in local read return set shift source sudo then unset until while",
  ),
};
const SQL: CodeLanguage = {
  comment: "--",
  blocks: C_COMMENTS,
  ignoresCase: true,
  keywords: words(
    "add all alter and as asc begin between by case check column commit constraint create cross database default delete desc distinct drop else end exists foreign from full group having if in index inner insert into is join key left like limit not null offset on or order outer primary references returning right rollback select set table then transaction union unique update using values view when where with",
  ),
};
const MARKUP: CodeLanguage = { blocks: { "<!--": "-->" }, isMarkup: true };
const SETTINGS: CodeLanguage = { comment: "(?<![^\\s])#", isSettings: true };

const LANGUAGES: Record<string, CodeLanguage> = {
  "js javascript jsx mjs cjs ts typescript tsx": JAVASCRIPT,
  "json json5 jsonc": { comment: "//", blocks: C_COMMENTS },
  "py python python3": PYTHON,
  "sh bash zsh shell console fish": SHELL,
  "sql mysql postgresql postgres sqlite": SQL,
  "html xml svg vue svelte": MARKUP,
  "yaml yml toml ini env properties dockerfile docker makefile make": SETTINGS,
  "css scss less": { comment: "(?<!:)//", blocks: C_COMMENTS, isSettings: true },
  "diff patch": { isDiff: true },
  "c h": cLike(C),
  "cpp c++ cc hpp": cLike(
    `${C} catch class constexpr delete explicit friend namespace new noexcept nullptr operator override private protected public template this throw try typename using virtual`,
  ),
  "cs csharp c#": cLike(
    `${OBJECTS} as async await base bool delegate event foreach get in int internal is lock namespace null out override params readonly ref sealed set string struct using var virtual where yield`,
  ),
  java: cLike(`${OBJECTS} boolean byte char double float implements int long record short var`),
  "kt kotlin": cLike(
    `${OBJECTS} as by companion constructor data fun in init internal is lateinit object open override sealed suspend typealias val var when`,
    { '"""': '"""' },
  ),
  swift: cLike(
    "as async await catch class defer deinit enum extension fileprivate func guard import in init inout internal is let mutating nil open override private protocol public repeat self static struct super throw throws try var weak where",
    { '"""': '"""' },
  ),
  "go golang": cLike(
    "chan const defer fallthrough func go goto import interface map package range select struct type var",
    { "`": "`" },
  ),
  "rs rust": {
    ...cLike(
      "as async await const crate dyn enum extern fn impl in let loop match mod move mut pub ref self static struct super trait type unsafe use where",
    ),
    quotes: '"',
  },
  dart: cLike(
    `${OBJECTS} as async await const factory get implements in is late mixin required set var with`,
  ),
  php: cLike(
    `${OBJECTS} array as echo elseif endif endforeach fn foreach function global implements isset namespace require unset use var`,
  ),
  "rb ruby": {
    comment: "#",
    keywords: words(
      "alias and begin break case class def do else elsif end ensure for if in module next nil not or raise require rescue return self super then unless until when while yield",
    ),
  },
  lua: {
    comment: "--",
    blocks: { "[[": "]]" },
    keywords: words(
      "and break do else elseif end for function if in local nil not or repeat return then until while",
    ),
  },
};

const byName = new Map(
  Object.entries(LANGUAGES).flatMap(([names, language]) =>
    names.split(" ").map((name) => [name, language] as const),
  ),
);

/** Nothing for languages that are not coloured. */
export const codeLanguage = (name: string) => byName.get(name.toLowerCase());
