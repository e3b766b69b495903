/** How far the update of a bot's computer is. None runs, as yet. */
export const ComputerUpdateProgress = () => null;
