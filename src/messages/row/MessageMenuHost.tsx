/** Draws the menu of a message over all screens. */
export const MessageMenuHost = () => null;
