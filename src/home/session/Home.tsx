/** Waits until it is known who the user is and what they saw last. Then it is the inbox's turn. */
import { useState } from "react";
import { View } from "react-native";
import { routeWithoutSession } from "@/account/signIn/signInRoute";
import { useStore } from "@/client/screen/useStore";
import { InboxSkeleton } from "@/ui/layout/loading";
import { ReturnTo } from "@/ui/navigation/ReturnTo";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { createHomeStyles } from "../inbox/homeStyles";
import { useCollapsedSections } from "./collapsedSections";
import { Inbox } from "./Inbox";
import { InboxScreen } from "./InboxScreen";
import type { HomeProps } from "./useHomeHandlers";
import { useInboxSession } from "./useInboxSession";

let held: { session: string; inbox: Inbox } | undefined;

/** Whoever turns or unfolds the phone gets another screen, but stays in the same inbox. */
function inboxOf(session: string): Inbox {
  if (held?.session !== session) held = { session, inbox: new Inbox() };
  return held.inbox;
}

export function Home({ session, ...props }: HomeProps & { session: string }) {
  const sharing = props.onShareSelect !== undefined;
  const [inbox] = useState(() => (sharing ? new Inbox() : inboxOf(session)));
  const { hasSession, isReady, ...activity } = useInboxSession(inbox, sharing);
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
  if (!hasSession) return <ReturnTo href={routeWithoutSession()} />;
  return <InboxScreen {...props} {...activity} {...sections} inbox={inbox} />;
}
