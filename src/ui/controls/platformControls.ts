/**
 * The module whose members every screen draws with. Not imported: an import would give a copy of
 * it, and changing that would change nothing.
 */
export const platformControls: object | null = require("react-native");
