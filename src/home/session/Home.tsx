/** Waits until it is known who the user is and what they saw last. Then it is the inbox's turn. */
import { Redirect } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { routeWithoutSession } from "@/account/signIn/signInRoute";
import { useStore } from "@/client/useStore";
import { InboxSkeleton } from "@/ui/layout/loading";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { createHomeStyles } from "../inbox/homeStyles";
import { useCollapsedSections } from "./collapsedSections";
import { Inbox } from "./Inbox";
import { InboxScreen } from "./InboxScreen";
import type { HomeProps } from "./useHomeHandlers";
import { useInboxSession } from "./useInboxSession";

export function Home(props: HomeProps) {
  const { embedded = false, onShareSelect } = props;
  const [inbox] = useState(() => new Inbox());
  const { hasSession, isReady, ...activity } = useInboxSession(inbox, {
    embedded,
    sharing: onShareSelect !== undefined,
  });
  const { account } = useStore(inbox.state);
  const sections = useCollapsedSections(account?.userId);
  const { screen } = useThemedStyles(createHomeStyles);

  if (!isReady || !sections.loaded) {
    return (
      <View style={screen}>
        <InboxSkeleton />
      </View>
    );
  }
  if (!hasSession) return <Redirect href={routeWithoutSession()} />;
  return <InboxScreen {...props} {...activity} {...sections} inbox={inbox} />;
}
