/** Whether a list holds what is being read in its place when rows come in before it. */
export const keepsPlace = true;
