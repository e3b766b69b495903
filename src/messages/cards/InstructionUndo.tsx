/** Takes back what a bot has changed in its own instructions. It draws nothing yet. */
export interface InstructionUndoProps {
  botId: string;
  versionId: string;
  instructions: string;
}

export const InstructionUndo = (_: InstructionUndoProps) => null;
