/** How each screen of the root stack is presented. */
import type { NativeStackNavigationOptions } from "expo-router/native-stack";
import type { t as translate } from "@/i18n/translate";
import { glassHeaderOptions } from "@/ui/header/headerOptions";
import { native } from "@/ui/theme/useTheme";
import { chatRouteHeader } from "./chatHeader";

type Options = NativeStackNavigationOptions;
type OptionsOfRoute = (props: { route: { key: string; params?: object } }) => Options;

const bare: Options = { headerShown: false };

const sheet = (heights: number[]): Options => ({
  presentation: "card",
  sheetAllowedDetents: heights,
  sheetGrabberVisible: false,
  sheetExpandsWhenScrolledToEdge: false,
});

interface SplitState {
  split: boolean;
  inboxHidden: boolean;
  foldActive: boolean;
}

/** Screens that show bots, groups or their works. Chats look after their space themselves. */
export const OF_A_SPACE = new Set([
  "artifact",
  "artifacts",
  "bot-model",
  "bot-profile",
  "bot-settings",
  "computer",
  "group-settings",
  "new-group",
  "peer-chat",
  "routine",
  "routines",
]);

/** The screens, in the order in which the stack declares them. */
export function rootScreens(
  t: typeof translate,
  split: SplitState,
): [name: string, options: Options | OptionsOfRoute][] {
  const chat =
    (title: string): OptionsOfRoute =>
    ({ route }) => ({
      title,
      // Beside the inbox a chat takes the place of another one, and nothing is pushed.
      animation: split.split ? "none" : "default",
      ...chatRouteHeader(route, t, split),
    });
  return [
    ["index", { ...bare, title: "Tuvi" }],
    ["search", { ...bare, ...sheet([1]) }],
    ["share", bare],
    ["kids-pair", bare],
    ["kids-child", { ...bare, gestureEnabled: false }],
    ["sign-in", bare],
    [
      "(settings)",
      { ...bare, ...sheet([0.95]), contentStyle: { backgroundColor: native.groupedPage } },
    ],
    [
      "server",
      {
        ...bare,
        title: t("Server"),
        presentation: "formSheet",
        sheetAllowedDetents: [0.6, 1],
        sheetGrabberVisible: true,
      },
    ],
    ["new-group", { title: t("New group chat"), presentation: "modal", gestureEnabled: true }],
    [
      "new-space",
      {
        title: t("New private space"),
        presentation: "modal",
        gestureEnabled: true,
        headerBackVisible: false,
      },
    ],
    ["artifacts", glassHeaderOptions(t("Artifacts"))],
    ["artifact", { title: t("Artifact") }],
    ["group-thread", chat(t("Group"))],
    ["group-settings", glassHeaderOptions(t("Group settings"))],
    ["bot-profile", glassHeaderOptions(t("Profile"))],
    ["bot-settings", glassHeaderOptions(t("Chat settings"))],
    ["bot-model", glassHeaderOptions(t("Model"))],
    ["thread", chat(t("Thread"))],
    ["routines", glassHeaderOptions(t("Routines"))],
    ["routine", glassHeaderOptions(t("Routine"))],
    ["computer", { title: t("Computer") }],
    [
      "image",
      {
        ...bare,
        presentation: "transparentModal",
        contentStyle: { backgroundColor: "transparent" },
        animation: "fade",
      },
    ],
    ["peer-chat", {}],
    // Only in development. Every screen has a name here, so that none stays open to a child.
    ["gallery", {}],
    ["+not-found", { ...bare, animation: "none" }],
    ["_sitemap", { ...bare, animation: "none" }],
  ];
}
