/**
 * Images in Markdown. One from elsewhere waits for a tap, unless the reader wants otherwise: loading
 * it tells its host who reads the message, and when.
 */
import { useContext, useReducer } from "react";
import { Pressable, type StyleProp, Text, type TextStyle, View } from "react-native";
import { parseUrl } from "@/shared/links/parseUrl";
import {
  inlineMarkdownImageSrc,
  markRemoteImageLoaded,
  type RemoteImage,
  remoteImageRenders,
  remoteMarkdownImage,
  sanitizeMarkdownUrl,
} from "../links/linkSafety";
import { LongPressContext, RemoteImagesContext } from "./contexts";
import { FittedImage } from "./FittedImage";
import { BlockLink, InlineLink } from "./PressableLink";
import { enclosingLink, type Rule } from "./rule";
import type { MarkdownStyles } from "./styles";

export const imageRule: Rule = ({ content: alt, attributes }, _, place) => {
  const { src = "", title } = attributes;
  const { texts } = place.styles;
  const inline = inlineMarkdownImageSrc(src);
  if (inline) {
    return (
      <FittedImage source={inline} alt={alt} fallback={<Text style={texts.body}>{alt}</Text>} />
    );
  }
  const link = enclosingLink(place);
  const isRejected = link !== undefined && !sanitizeMarkdownUrl(link.attributes.href ?? "");
  const labelStyle = [texts.body, link && !isRejected && texts.link];
  const image = remoteMarkdownImage(src);
  if (!image) return <Text style={labelStyle}>{alt || src}</Text>;
  return (
    <RemoteMarkdownImage
      image={image}
      alt={alt}
      title={title}
      isInLink={link !== undefined}
      isRejected={isRejected}
      labelStyle={labelStyle}
      styles={place.styles}
    />
  );
};

interface ImageProps {
  image: RemoteImage;
  alt: string;
  title?: string;
  styles: MarkdownStyles;
}

interface RemoteImageProps extends ImageProps {
  isInLink?: boolean;
  isRejected?: boolean;
  labelStyle?: StyleProp<TextStyle>;
  onLoad?: () => void;
}

export function RemoteMarkdownImage(props: RemoteImageProps) {
  const { image, alt, title, styles, isInLink, isRejected = false, labelStyle, onLoad } = props;
  const loadsAlways = useContext(RemoteImagesContext);
  const longPress = useContext(LongPressContext);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const label = <Text style={labelStyle ?? styles.texts.body}>{alt || image.host}</Text>;
  if (remoteImageRenders(image.href, loadsAlways, isRejected)) {
    return <FittedImage source={image.href} alt={alt} fallback={label} />;
  }
  // No button of its own: a tap on the text is a tap on the link.
  if (isInLink) return label;

  const { texts, views } = styles;
  const load = () => {
    markRemoteImageLoaded(image.href);
    onLoad?.();
    redraw();
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={alt ? `${alt}, ${image.host}` : image.host}
      accessibilityHint={title}
      hitSlop={6}
      style={views.imagePlaceholder}
      onPress={load}
      onLongPress={longPress}
    >
      <View style={views.imageIcon} />
      {alt !== "" && (
        <Text numberOfLines={1} style={texts.imageAlt}>
          {alt}
        </Text>
      )}
      <Text numberOfLines={1} style={texts.imageHost}>
        {image.host}
      </Text>
    </Pressable>
  );
}

/** The image is the link once it shows. Until then the link stands under its placeholder. */
export function LinkedRemoteImage({ href, ...shown }: ImageProps & { href: string }) {
  const { texts, views } = shown.styles;
  const loadsAlways = useContext(RemoteImagesContext);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  if (remoteImageRenders(shown.image.href, loadsAlways, false)) {
    return (
      <BlockLink href={href}>
        <RemoteMarkdownImage {...shown} isInLink labelStyle={[texts.body, texts.link]} />
      </BlockLink>
    );
  }
  return (
    <View style={views.linkedImage}>
      <RemoteMarkdownImage {...shown} onLoad={redraw} />
      <InlineLink href={href} style={[texts.body, texts.link]}>
        {parseUrl(href)?.host || href}
      </InlineLink>
    </View>
  );
}
