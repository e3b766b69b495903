/**
 * Kids mode. The parent calls with the session of the account. The child's own procedures are
 * called with nothing but the token of a child session, which also says which chat is meant.
 */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { text } from "../base/text";
import { ChildChatPageSchema, ChildChatSnapshotSchema } from "../kids/childChat";
import {
  ChildControlsSchema,
  ChildMeSchema,
  ControlsGetInputSchema,
  ControlsUpdateInputSchema,
} from "../kids/controls";
import {
  ActivityClearInputSchema,
  ActivityListInputSchema,
  ActivityListSchema,
  HomeworkPhotoDeleteInputSchema,
  HomeworkPhotoListInputSchema,
  HomeworkPhotoListSchema,
  HomeworkResultSchema,
  HomeworkUploadInputSchema,
  ReportDeleteInputSchema,
  ReportGetInputSchema,
  ReportListInputSchema,
  ReportListSchema,
  ReportSummarySchema,
} from "../kids/learning";
import {
  ChildProfileSchema,
  ChildSessionSchema,
  KidsPinResultSchema,
  KidsSummarySchema,
  PairingCodeResultSchema,
  PairingCreateInputSchema,
  PairingRedeemInputSchema,
  PinResetInputSchema,
  PinSetInputSchema,
  PinVerifyInputSchema,
  ProfileArchiveInputSchema,
  ProfileCreateInputSchema,
  ProfileDeleteInputSchema,
  ProfileUpdateInputSchema,
  SessionExitInputSchema,
  SessionStartInputSchema,
} from "../kids/profiles";
import {
  AlertAcknowledgeInputSchema,
  AlertDeleteInputSchema,
  AlertsListInputSchema,
  AlertsListSchema,
  ContestInputSchema,
  ContestParentInputSchema,
  ContestReceiptSchema,
  ReportChannelCreateInputSchema,
  ReportChannelItemSchema,
  ReportChannelListInputSchema,
  ReportChannelListSchema,
  ReportChannelParentCreateInputSchema,
  ReportChannelReceiptSchema,
  ReportChannelResolveInputSchema,
} from "../kids/safety";
import { ClientNonce, OkResultSchema, SendMessageResultSchema } from "./sharedInputs";

const profile = {
  create: oc.input(ProfileCreateInputSchema).output(ChildProfileSchema),
  update: oc.input(ProfileUpdateInputSchema).output(ChildProfileSchema),
  archive: oc.input(ProfileArchiveInputSchema).output(OkResultSchema),
  delete: oc.input(ProfileDeleteInputSchema).output(OkResultSchema),
};

const controls = {
  get: oc.input(ControlsGetInputSchema).output(ChildControlsSchema),
  update: oc.input(ControlsUpdateInputSchema).output(ChildControlsSchema),
};

const activity = {
  list: oc.input(ActivityListInputSchema).output(ActivityListSchema),
  clear: oc.input(ActivityClearInputSchema).output(OkResultSchema),
};

const alerts = {
  list: oc.input(AlertsListInputSchema).output(AlertsListSchema),
  acknowledge: oc.input(AlertAcknowledgeInputSchema).output(OkResultSchema),
  delete: oc.input(AlertDeleteInputSchema).output(OkResultSchema),
};

const report = {
  list: oc.input(ReportListInputSchema).output(ReportListSchema),
  get: oc.input(ReportGetInputSchema).output(ReportSummarySchema),
  delete: oc.input(ReportDeleteInputSchema).output(OkResultSchema),
  channel: {
    child: {
      create: oc.input(ReportChannelCreateInputSchema).output(ReportChannelReceiptSchema),
    },
    parent: {
      create: oc.input(ReportChannelParentCreateInputSchema).output(ReportChannelReceiptSchema),
    },
    list: oc.input(ReportChannelListInputSchema).output(ReportChannelListSchema),
    resolve: oc.input(ReportChannelResolveInputSchema).output(ReportChannelItemSchema),
  },
  contest: {
    child: { create: oc.input(ContestInputSchema).output(ContestReceiptSchema) },
    parent: { create: oc.input(ContestParentInputSchema).output(ContestReceiptSchema) },
  },
};

const pairing = {
  create: oc.input(PairingCreateInputSchema).output(PairingCodeResultSchema),
  redeem: oc.input(PairingRedeemInputSchema).output(ChildSessionSchema),
};

const pin = {
  set: oc.input(PinSetInputSchema).output(KidsPinResultSchema),
  verify: oc.input(PinVerifyInputSchema).output(KidsPinResultSchema),
  reset: oc.input(PinResetInputSchema).output(KidsPinResultSchema),
};

const session = {
  start: oc.input(SessionStartInputSchema).output(ChildSessionSchema),
  exitToParent: oc.input(SessionExitInputSchema).output(OkResultSchema),
};

const chat = {
  get: oc.output(ChildChatSnapshotSchema),
  messages: oc.input(z.object({ before: z.int().min(0).optional() })).output(ChildChatPageSchema),
  send: oc
    .input(
      z.object({
        text: text({ trim: true, min: 1, max: 4000 }),
        clientNonce: ClientNonce.optional(),
      }),
    )
    .output(SendMessageResultSchema),
  stop: oc.output(OkResultSchema),
};

const homework = {
  upload: oc.input(HomeworkUploadInputSchema).output(HomeworkResultSchema),
  list: oc.input(HomeworkPhotoListInputSchema).output(HomeworkPhotoListSchema),
  delete: oc.input(HomeworkPhotoDeleteInputSchema).output(OkResultSchema),
};

export const kids = {
  summary: oc.output(KidsSummarySchema),
  me: oc.output(ChildMeSchema),
  profile,
  controls,
  activity,
  alerts,
  report,
  pairing,
  pin,
  session,
  chat,
  homework,
};
