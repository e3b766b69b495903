/** Text that is no Markdown, such as the reader's own, with its addresses as links. */
import { memo } from "react";
import { Text, type TextStyle } from "react-native";
import { fontWeight, type Tokens, typeScale } from "@/ui/tokens/tokens";
import { useMarkdownLinkOpener } from "../links/linkPrompt";
import { linkFaviconOrigin, linkLabel, plainTextLinkParts } from "../links/linkText";
import { LinkPressContext } from "./contexts";
import { foreignDirection } from "./foreignDirection";
import { besideIcon, LinkFavicon } from "./LinkFavicon";
import { InlineLink } from "./PressableLink";

interface Props {
  children: string;
  color: string;
  linkColor: string;
  palette: Tokens;
}

export const LinkifiedText = memo(function LinkifiedText(props: Props) {
  const { children: text, color, linkColor, palette } = props;
  const openLink = useMarkdownLinkOpener();
  const isForeign = foreignDirection(text) !== undefined;
  const address: TextStyle = { color: linkColor, textDecorationLine: "underline" };
  const site: TextStyle = {
    color,
    fontWeight: fontWeight.medium,
    textDecorationLine: "underline",
    textDecorationColor: linkColor,
  };
  let read = 0;
  const parts = plainTextLinkParts(text).map((part) => {
    const key = read;
    read += part.value.length;
    if (part.type === "text") return part.value;
    const { value, href } = part;
    if (!linkFaviconOrigin(href)) {
      return (
        <InlineLink key={key} href={href} style={address}>
          {value}
        </InlineLink>
      );
    }
    const label = linkLabel(value, href);
    return (
      <InlineLink key={key} href={href} label={label} style={site}>
        <LinkFavicon href={href} plateColor={palette.faviconPlate} color={color} />
        {besideIcon(label)}
      </InlineLink>
    );
  });
  return (
    <LinkPressContext value={openLink}>
      <Text style={[typeScale.body, { color }, isForeign && { textAlign: "right" }]}>{parts}</Text>
    </LinkPressContext>
  );
});
