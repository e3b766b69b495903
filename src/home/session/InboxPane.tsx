/** The inbox beside the screens of a split window. */
import { HomeSession } from "./HomeSession";
import type { HomeProps } from "./useHomeHandlers";

export const InboxPane = (props: Pick<HomeProps, "onSelectSpace">) => (
  <HomeSession embedded {...props} />
);
