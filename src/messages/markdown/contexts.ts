/**
 * What Markdown needs from the rest of the app, and what its parts tell each other. Everything has
 * a default, so that Markdown can be drawn anywhere.
 */
import { type ComponentType, createContext, type ReactNode } from "react";
import type { GestureResponderEvent } from "react-native";
import { darkTokens, type Tokens } from "@/ui/tokens/tokens";

export type ColorScheme = "light" | "dark";

/** Whether images from elsewhere load without a tap. */
export const RemoteImagesContext = createContext(false);

export interface FaviconAnswer {
  icon: string | null;
  /** The icon is not ready yet. */
  retry?: boolean;
}

export interface LinkFavicons {
  /** The server that the icons come from. */
  endpoint: string;
  load: (origin: string) => Promise<FaviconAnswer>;
  /** Stands where a site has no icon. In a bubble of its own colour it takes that of the text. */
  globe: (color: string | undefined) => ReactNode;
}

export const LinkFaviconsContext = createContext<LinkFavicons | undefined>(undefined);
/** No icon is asked for while a text grows: half of its links are not what they will be. */
export const LinkFaviconsPausedContext = createContext(false);

export interface DiagramProps {
  source: string;
  palette: Tokens;
  colorScheme: ColorScheme;
  /** The code of the diagram, for as long as there is nothing better to show. */
  fallback: ReactNode;
}

export const MermaidDiagramContext = createContext<ComponentType<DiagramProps> | undefined>(
  undefined,
);
export const CodeCopyButtonContext = createContext<ComponentType<{ code: string }> | undefined>(
  undefined,
);

/** Opens a link, or asks first. */
export const LinkPressContext = createContext<(url: string) => void>(() => {});

/** What a long press on the text around a link does. The link takes it, and has to pass it on. */
export const LongPressContext = createContext<((event: GestureResponderEvent) => void) | undefined>(
  undefined,
);

export type RenderMention = (entityId: string, name: string) => ReactNode;
export const MentionRenderContext = createContext<RenderMention | undefined>(undefined);

export interface MarkdownSettings {
  isStreaming: boolean;
  palette: Tokens;
  colorScheme: ColorScheme;
}

export const MarkdownRenderContext = createContext<MarkdownSettings>({
  isStreaming: false,
  palette: darkTokens,
  colorScheme: "dark",
});
