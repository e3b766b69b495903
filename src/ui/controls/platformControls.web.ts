/** Browsers scale text themselves, and their library has nothing that could be replaced. */
export const platformControls: object | null = null;
