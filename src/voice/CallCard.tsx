/** The call that goes on beside other screens. None does, as yet. */
export const CallCard = () => null;
