/** All voices of this server. The first one speaks for whoever has not chosen. */
export const VOICES = [
  { id: "slt", label: "Clara" },
  { id: "rms", label: "Henry" },
  { id: "awb", label: "Angus" },
  { id: "kal16", label: "Kal" },
  { id: "kal", label: "Kal on the phone" },
] as const;
