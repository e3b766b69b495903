import type { ReactNode } from "react";
import { View } from "react-native";
import { GentleHeight } from "./GentleHeight";
import { PAGE_GAP } from "./SettingsPage";

interface Props {
  /** Between the parts of what stands around. */
  gap?: number;
  children: ReactNode;
}

/** Parts of a page that may be known only after it stands, or come and go while it does. */
export const LateGroups = ({ gap = PAGE_GAP, children }: Props) => (
  <View style={{ marginTop: -gap }}>
    <GentleHeight style={{ gap }}>
      {/* With it the gap before them is there only when they are. */}
      <View />
      {children}
    </GentleHeight>
  </View>
);
