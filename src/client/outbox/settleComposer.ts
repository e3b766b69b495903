/** Whether the composer still holds the very draft that was sent, and may be emptied. */
export const settleComposer = (sentDraft: unknown, currentDraft: unknown) => ({
  clearComposer: JSON.stringify(sentDraft) === JSON.stringify(currentDraft),
});
