/** What stands on a page, or on a sheet, keeps to one column that is easy to read on a wide window. */
export const column = { width: "100%", maxWidth: 640, alignSelf: "center" } as const;
