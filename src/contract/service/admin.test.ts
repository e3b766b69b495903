import { adminContract } from "./admin";

const reason = "Fraud";
const policy = (residency: unknown) => ({ residency, routes: [], reason });
const { customers, deleteAccount, models, suspend } = adminContract;

test.each([
  ["a reason of two letters", suspend, { organizationId: "o", reason: " ab " }, false],
  ["an account deleted by no name", deleteAccount, { organizationId: "o", reason }, false],
  ["a search for everyone", customers.search, {}, true],
  ["data kept nowhere in particular", models.setPolicy, policy(null), true],
  ["a region with blanks around it", models.setPolicy, policy(" br "), true],
  ["a region in capitals", models.setPolicy, policy("BR"), false],
])("%s", (_, procedure, input, accepted) => {
  expect(procedure["~orpc"].inputSchema?.safeParse(input).success).toBe(accepted);
});
