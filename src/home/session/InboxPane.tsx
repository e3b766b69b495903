/** The inbox beside the screens of a split window. */
import { memo } from "react";
import { HomeSession } from "./HomeSession";
import type { HomeProps } from "./useHomeHandlers";

/** Not drawn with each change of the path, if `onSelectSpace` stays the same. */
export const InboxPane = memo(function InboxPane(props: Pick<HomeProps, "onSelectSpace">) {
  return <HomeSession embedded {...props} />;
});
