/** Links, as what they are: mentions, web sites with their icon, linked images, mail and phone. */
import { type ReactNode, useContext } from "react";
import { Text, View } from "react-native";
import { remoteMarkdownImage, sanitizeMarkdownUrl } from "../links/linkSafety";
import { linkFaviconOrigin, linkLabel } from "../links/linkText";
import { markdownMentionId } from "../links/mentionLinks";
import { MentionRenderContext } from "./contexts";
import { LinkedRemoteImage } from "./imageRule";
import { besideIcon, LinkFavicon } from "./LinkFavicon";
import type { MarkdownNode } from "./nodes";
import { BlockLink, InlineLink } from "./PressableLink";
import type { Rule } from "./rule";

export const linkRule: Rule = (node, children, place) => {
  const { href = "" } = node.attributes;
  const { texts, views } = place.styles;
  const mention = markdownMentionId(href);
  if (mention !== undefined) {
    return (
      <MarkdownMention id={mention} name={ownText(node) ?? ""}>
        {children}
      </MarkdownMention>
    );
  }
  const isBlock = node.type === "blocklink";
  if (!sanitizeMarkdownUrl(href))
    return isBlock ? <View>{children}</View> : <Text>{children}</Text>;
  if (isBlock) {
    const [image, ...others] = node.children;
    const remote = image?.type === "image" && remoteMarkdownImage(image.attributes.src ?? "");
    if (image && remote && others.length === 0) {
      return (
        <LinkedRemoteImage
          href={href}
          image={remote}
          alt={image.content}
          title={image.attributes.title}
          styles={place.styles}
        />
      );
    }
    return (
      <BlockLink href={href}>
        <View style={views.image}>{children}</View>
      </BlockLink>
    );
  }
  if (!linkFaviconOrigin(href)) {
    return (
      <InlineLink href={href} style={texts.link}>
        {children}
      </InlineLink>
    );
  }
  const text = ownText(node);
  const label = text === undefined ? undefined : linkLabel(text, href);
  // Bold text stays as bold as it is.
  const isBold = place.parents.some(({ type }) => type === "strong" || type === "heading");
  return (
    <InlineLink
      href={href}
      label={label}
      style={[!isBold && texts.websiteLink, texts.websiteLabel]}
    >
      <LinkFavicon href={href} plateColor={place.styles.faviconPlate} />
      {besideIcon(label ?? children)}
    </InlineLink>
  );
};

const ownText = ({ children }: MarkdownNode) =>
  children.every(({ type }) => type === "text")
    ? children.map(({ content }) => content).join("")
    : undefined;

interface MentionProps {
  id: string;
  name: string;
  children: ReactNode;
}

/** Names that the app doesn't know stay plain text. */
function MarkdownMention({ id, name, children }: MentionProps) {
  const render = useContext(MentionRenderContext);
  return render?.(id, name) ?? <Text>{children}</Text>;
}
