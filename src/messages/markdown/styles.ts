/**
 * How each kind of Markdown looks. On Android text takes its look only from text around it, so what
 * belongs to text and what belongs to its container stand apart.
 */
import { StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { fontWeight, type Tokens, typeScale } from "@/ui/tokens/tokens";

const MONOSPACE = { fontFamily: "monospace", fontSize: typeScale.caption.fontSize } as const;
const HAIRLINE = StyleSheet.hairlineWidth;

function createTexts(palette: Tokens) {
  const heading = { color: palette.foreground, fontWeight: fontWeight.semibold };
  const small = { ...heading, ...typeScale.secondary, fontWeight: fontWeight.semibold };
  return {
    body: { color: palette.foreground, ...typeScale.body },
    h1: { ...heading, ...typeScale.title },
    h2: { ...heading, ...typeScale.headline },
    h3: { ...heading, ...typeScale.body, fontWeight: fontWeight.semibold },
    h4: small,
    h5: small,
    h6: small,
    strong: { fontWeight: fontWeight.semibold },
    em: { fontStyle: "italic" },
    s: { textDecorationLine: "line-through" },
    codeInline: { color: palette.foreground, ...MONOSPACE },
    code: { color: palette.foreground, ...MONOSPACE, lineHeight: typeScale.caption.lineHeight },
    blockquote: { color: palette.mutedForeground },
    th: { color: palette.foreground, ...typeScale.caption, fontWeight: fontWeight.medium },
    td: { color: palette.mutedForeground, ...typeScale.caption },
    link: { color: palette.link, textDecorationLine: "underline" },
    websiteLink: { color: palette.foreground, fontWeight: fontWeight.medium },
    websiteLabel: { textDecorationLine: "underline", textDecorationColor: palette.input },
    listNumber: {
      color: palette.faintForeground,
      fontSize: typeScale.secondary.fontSize,
      lineHeight: typeScale.body.lineHeight,
      fontVariant: ["tabular-nums"],
    },
    language: { color: palette.foreground, ...MONOSPACE },
    imageAlt: { color: palette.foreground, fontSize: 14, flexShrink: 1 },
    imageHost: { color: palette.mutedForeground, fontSize: 13, flexShrink: 1 },
    cursor: { color: palette.mutedForeground },
  } satisfies Record<string, TextStyle>;
}

function createViews(palette: Tokens) {
  const codeFrame = {
    backgroundColor: palette.secondary,
    borderColor: palette.border,
    borderRadius: 10,
    overflow: "hidden",
  } as const;
  return {
    body: { width: "100%", flexShrink: 1, gap: 8 },
    quote: {
      borderLeftWidth: 3,
      borderLeftColor: palette.faintForeground,
      paddingLeft: 10,
      gap: 8,
    },
    list: { gap: 8 },
    item: { flexDirection: "row", alignItems: "flex-start" },
    itemContent: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0, gap: 8 },
    bullet: { flexDirection: "row", alignItems: "center" },
    bulletDot: { width: 5, height: 5, borderRadius: 2.5, backgroundColor: palette.faintForeground },
    codeFrame,
    codeHeader: {
      paddingHorizontal: 12,
      paddingVertical: 8,
      borderBottomWidth: HAIRLINE,
      borderBottomColor: palette.border,
    },
    codeLines: { paddingHorizontal: 12, paddingVertical: 10 },
    table: {
      borderWidth: HAIRLINE,
      borderColor: palette.input,
      borderRadius: 8,
      overflow: "hidden",
    },
    row: { flexDirection: "row", borderBottomWidth: HAIRLINE, borderBottomColor: palette.input },
    cell: { paddingHorizontal: 8, paddingVertical: 5 },
    rule: { height: HAIRLINE, backgroundColor: palette.border, marginVertical: 4 },
    image: { width: "100%" },
    linkedImage: { width: "100%", alignItems: "flex-start", gap: 4 },
    imagePlaceholder: {
      flexDirection: "row",
      alignItems: "center",
      alignSelf: "flex-start",
      maxWidth: "100%",
      gap: 6,
      minHeight: 32,
      paddingHorizontal: 10,
      borderRadius: 8,
      borderWidth: 1,
      borderColor: palette.border,
      backgroundColor: palette.background,
    },
    imageIcon: {
      width: 14,
      height: 11,
      borderWidth: 1.5,
      borderRadius: 2,
      borderColor: palette.mutedForeground,
    },
  } satisfies Record<string, ViewStyle>;
}

export interface MarkdownStyles {
  texts: ReturnType<typeof createTexts>;
  views: ReturnType<typeof createViews>;
  /** The ground of site icons, most of which are drawn for white pages. */
  faviconPlate: string;
}

const byPalette = new WeakMap<Tokens, MarkdownStyles>();

/** The same object for all texts of a palette. */
export function markdownStyles(palette: Tokens): MarkdownStyles {
  const known = byPalette.get(palette);
  if (known) return known;
  const styles = {
    texts: StyleSheet.create(createTexts(palette)),
    views: StyleSheet.create(createViews(palette)),
    faviconPlate: palette.faviconPlate,
  };
  byPalette.set(palette, styles);
  return styles;
}
