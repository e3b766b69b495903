/** Something that the user can mend. Its text is for them, and nobody else hears of it. */
export class ExpectedTurnFailure extends Error {}
