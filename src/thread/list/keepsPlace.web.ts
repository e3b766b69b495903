/** A browser holds only rows that stay, and its list would draw others in their place. */
export const keepsPlace = false;
