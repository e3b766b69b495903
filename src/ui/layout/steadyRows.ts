/**
 * For a `FlatList` whose `renderItem` stays the same function while its rows say the same: only rows
 * that have changed are drawn, and not all with each change around them. The list's types leave it out.
 */
export const steadyRows = { strictMode: true };
