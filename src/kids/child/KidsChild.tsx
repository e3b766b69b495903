/** The child's home, and the chat with the tutor. Only the family PIN leads out, also once the app has ended. */
import { useMemo, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { withAlpha } from "@/ui/theme/colors";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { ChildPage } from "../ChildPage";
import { type ChildMode, leaveChildMode, openAccount, useChildMode } from "../childMode";
import { KidsAvatar } from "../KidsAvatar";
import { childChat } from "../kidsApi";
import { FamilyLock } from "../lock/FamilyLock";
import { useIsSignedIn } from "../useIsSignedIn";
import { ChildChatPanel } from "./ChildChatPanel";
import { ChildHome, type Opening } from "./ChildHome";
import { childLook } from "./childLook";
import { createConversation } from "./conversation";
import { ParentPinSheet } from "./ParentPinSheet";
import { SessionOver } from "./SessionOver";

export function KidsChild() {
  const mode = useChildMode();
  return mode ? <Child key={mode.session.token} mode={mode} /> : <FamilyLock />;
}

function Child({ mode }: { mode: ChildMode }) {
  const { session, profile, isOver } = mode;
  const { foreground } = useMobileTokens();
  const conversation = useMemo(() => createConversation(childChat(session.token)), [session.token]);
  const [open, setOpen] = useState<Opening>();
  const [asksPin, setAsksPin] = useState(false);
  const isSignedIn = useIsSignedIn();
  const look = childLook(profile);
  const over = isOver && <SessionOver look={look} isSignedIn={isSignedIn} />;
  const header = (
    <View style={styles.header}>
      <KidsAvatar profile={profile} size={look.avatar} />
      <Text numberOfLines={1} style={[styles.name, { color: foreground, fontSize: look.name }]}>
        {profile.name}
      </Text>
      {/* Without a session or an account nobody can say whether a PIN is right. */}
      {(isSignedIn || !isOver) && (
        <NativeActionButton
          label={kidsCopy.switch.imParent}
          prominence="quiet"
          fill={false}
          style={styles.parent}
          onPress={() => setAsksPin(true)}
        />
      )}
    </View>
  );
  return (
    <ChildPage
      header={header}
      tint={look.kind === "playful" ? withAlpha(look.color, 0.09) : undefined}
    >
      {open ? (
        <ChildChatPanel
          look={look}
          conversation={conversation}
          over={over}
          {...open}
          onHide={() => {
            conversation.hide();
            setOpen(undefined);
          }}
        />
      ) : (
        <ChildHome profile={profile} look={look} over={over} onChat={setOpen} />
      )}
      {asksPin && (
        <ParentPinSheet
          isSignedIn={isSignedIn}
          onClose={() => setAsksPin(false)}
          // Without an account the device stays the child's, and takes the next code.
          onRight={isSignedIn ? openAccount : leaveChildMode}
        />
      )}
    </ChildPage>
  );
}

const styles = StyleSheet.create({
  header: {
    minHeight: 60,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingVertical: 8,
  },
  name: { flex: 1, fontWeight: "600" },
  parent: { alignSelf: "center" },
});
