/*
 * Checks how lists of backup models are bounded and searched for repeats. The list within role
 * settings tells connections apart, while the plain list knows only provider and model id.
 */
import { ModelBackupListSchema, ModelRoleSettingsSchema } from "./roles";

const choice = (provider: string, credentialId?: string) => ({
  provider,
  modelId: "m",
  credentialId,
});
const numbered = (count: number) => Array.from({ length: count }, (_, at) => choice(`p${at}`));

test.each([
  ["one model through two connections", [choice("p"), choice("p", "a"), choice("p", "b")]],
  ["two ids of one provider", [choice("azure"), choice("azure-openai-responses")]],
  ["ten models", numbered(10)],
])("a role takes %s", (_, backups) => {
  const { error } = ModelRoleSettingsSchema.safeParse({ primary: null, backups });
  expect(error).toBeUndefined();
});

test("every repeated model is named by its place", () => {
  // Trimming turns " p " into "p", and the plain choice drops credentialId as an unknown key, so
  // places 1 and 3 both repeat place 0.
  const { error } = ModelBackupListSchema.safeParse([
    choice("p"),
    choice(" p ", "ignored"),
    choice("q"),
    choice("p"),
  ]);
  const message = "Backup models must be unique";
  expect(error?.issues).toMatchObject([
    { path: [1], message },
    { path: [3], message },
  ]);
  expect(ModelBackupListSchema.safeParse(numbered(11)).success).toBe(false);
});
