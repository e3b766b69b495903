/*
 * Checks through the email field alone that blanks are trimmed first, then form and length tested.
 */
import { WaitlistSignupInputSchema } from "./waitlist";

const signUp = (email: string) => WaitlistSignupInputSchema.safeParse({ email });

test("an address is stored without the blanks around it, and must be one", () => {
  expect(signUp(" ada@example.com ").data?.email).toBe("ada@example.com");
  expect(signUp("ada").success).toBe(false);
  expect(signUp(`${"a".repeat(243)}@example.com`).success).toBe(false);
});
