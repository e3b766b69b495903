/** The inbox beside the screens of a split window. */
interface InboxPaneProps {
  onSelectSpace: (spaceId: string) => void;
}

export const InboxPane = (_: InboxPaneProps) => null;
