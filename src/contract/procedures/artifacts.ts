/** The files of chats, and the remote computers on which bots work. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import {
  ComputerCommandSchema,
  ComputerReleaseReasonSchema,
  ComputerStatusSchema,
  ComputerUpdateSchema,
} from "../bots/computer";
import {
  ArtifactSchema,
  ArtifactVersionSchema,
  ArtifactWithContentSchema,
} from "../thread/artifacts";
import { ARTIFACT_DESCRIPTION_MAX_LENGTH, ARTIFACT_NAME_MAX_LENGTH } from "../thread/attachments";
import { BotIdInput, ClientNonce, OkResultSchema, ThreadTargetInput } from "./sharedInputs";

const ListSpaceInput = z.object({
  botId: Id.optional(),
  cursor: z.string().optional(),
  limit: z.int().min(1).max(60).optional(),
});

const SpaceArtifactsSchema = z.object({
  items: z.array(ArtifactSchema.extend({ versionCount: z.int() })),
  nextCursor: z.string().nullable(),
});

/** Attachments too come this way, before the message that carries them. */
const CreateArtifactInput = ThreadTargetInput.safeExtend({
  name: text({ min: 1, max: ARTIFACT_NAME_MAX_LENGTH }),
  description: text({ max: ARTIFACT_DESCRIPTION_MAX_LENGTH }).optional(),
  mimeType: text({ min: 1 }),
  contentBase64: text({ min: 1 }),
  clientNonce: ClientNonce.optional(),
});

const ArtifactIdInput = z.object({ artifactId: Id });

export const artifacts = {
  list: oc.input(BotIdInput).output(z.array(ArtifactSchema)),
  listSpace: oc.input(ListSpaceInput).output(SpaceArtifactsSchema),
  /** Any version's id names the family. */
  listVersions: oc.input(z.object({ familyId: Id })).output(z.array(ArtifactVersionSchema)),
  create: oc.input(CreateArtifactInput).output(ArtifactSchema),
  get: oc.input(ThreadTargetInput.safeExtend({ artifactId: Id })).output(ArtifactWithContentSchema),
  getById: oc.input(ArtifactIdInput).output(ArtifactWithContentSchema),
  /** Takes every version with it. */
  remove: oc.input(ArtifactIdInput).output(OkResultSchema),
};

const UpdateIdInput = z.object({ id: Id });
const UrlSchema = z.object({ url: z.string().nullable() });
const FileInput = BotIdInput.extend({ path: text({ min: 1 }) });

const ComputerFileSchema = z.object({
  path: z.string(),
  kind: z.enum(["file", "dir"]),
  size: z.number(),
});

const ComputerInput = BotIdInput.extend({
  kind: z.enum(["key", "pointer", "clipboard", "scroll"]),
  payload: z.record(z.string(), z.unknown()),
});

export const computer = {
  status: oc.input(BotIdInput).output(ComputerStatusSchema),
  boot: oc.input(BotIdInput).output(ComputerStatusSchema),
  stop: oc.input(BotIdInput).output(ComputerStatusSchema),
  recover: oc.input(BotIdInput).output(ComputerUpdateSchema),
  reset: oc.input(BotIdInput).output(ComputerStatusSchema),
  update: oc.input(BotIdInput).output(ComputerUpdateSchema),
  updates: oc.output(z.array(ComputerUpdateSchema)),
  /** Frees a computer that an interrupted update still holds. */
  releaseInterrupted: oc
    .input(UpdateIdInput.extend({ workersStopped: z.literal(true) }))
    .output(OkResultSchema),
  dismissUpdate: oc.input(UpdateIdInput).output(OkResultSchema),
  takeover: oc.input(BotIdInput).output(z.object({ leaseId: Id, expiresAt: z.string() })),
  release: oc
    .input(BotIdInput.extend({ reason: ComputerReleaseReasonSchema.optional() }))
    .output(OkResultSchema),
  input: oc.input(ComputerInput).output(OkResultSchema),
  files: oc
    .input(BotIdInput.extend({ path: z.string().default("/") }))
    .output(z.array(ComputerFileSchema)),
  readFile: oc
    .input(BotIdInput.extend({ path: z.string() }))
    .output(z.object({ path: z.string(), content: z.string() })),
  downloadFile: oc
    .input(FileInput)
    .output(z.object({ path: z.string(), contentBase64: z.string() })),
  uploadFile: oc.input(FileInput.extend({ contentBase64: z.string() })).output(OkResultSchema),
  terminalUrl: oc.input(BotIdInput).output(UrlSchema),
  commands: oc
    .input(BotIdInput)
    .output(z.array(ComputerCommandSchema.extend({ createdAt: z.string() }))),
  screenUrl: oc.input(BotIdInput).output(UrlSchema),
  /** Keeps the computer awake while someone watches its screen. */
  heartbeat: oc.input(BotIdInput).output(OkResultSchema),
};
