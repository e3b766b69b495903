/** The inbox beside the screens of a split window. */
import { memo } from "react";
import { HomeSession } from "./HomeSession";
import type { HomeProps } from "./useHomeHandlers";

/** As long as `onSelectSpace` stays the same, a change of the path doesn't draw the inbox. */
export const InboxPane = memo(function InboxPane(props: Pick<HomeProps, "onSelectSpace">) {
  return <HomeSession embedded {...props} />;
});
