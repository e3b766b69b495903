/** Tries what would become of a tool call if a rule were changed. Nothing is stored. */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useAction } from "@/client/screen/useAction";
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { SettingsRpc, SettingsTarget } from "../settingsTarget";
import { CANDIDATE_LABELS, type Candidate, candidatesFor, OUTCOME_LABELS } from "./ruleTexts";

interface Props {
  rule: ActionApprovalRule;
  scope: SettingsTarget["scope"];
  rpc: SettingsRpc;
}

/** The tool with which a rule is first tried. */
const firstTool = ({ matchKind, matchValue }: ActionApprovalRule) =>
  matchKind === "tool" ? matchValue : matchKind === "site" ? "web_fetch" : "";

export function ApprovalRulePreviewForm({ rule, scope, rpc }: Props) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const [toolName, setToolName] = useState(() => firstTool(rule));
  const [candidate, setCandidate] = useState<Candidate>("remove");
  const [outcome, setOutcome] = useState<ProcedureReply<"approvalRules/preview">>();
  const { busy, error, run } = useAction();

  const preview = async () => {
    const site = rule.matchKind === "site" ? { site: rule.matchValue } : {};
    const sample = { tools: [{ name: toolName.trim() }], ...site };
    const input = { scope, id: rule.id, effect: candidate, sample };
    setOutcome(await rpc("approvalRules/preview", input));
  };
  return (
    <View style={styles.form}>
      <SettingsInputRow
        accessibilityLabel={t("Tool name")}
        placeholder={t("Tool name")}
        autoCapitalize="none"
        autoCorrect={false}
        maxLength={200}
        editable={!busy}
        value={toolName}
        onChangeText={(text) => {
          setToolName(text);
          setOutcome(undefined);
        }}
      />
      <View style={styles.controls}>
        <NativeSegmentedControl
          accessibilityLabel={t("Candidate rule")}
          options={candidatesFor(rule).map((value) => ({
            value,
            label: t(CANDIDATE_LABELS[value]),
          }))}
          value={candidate}
          disabled={busy}
          onChange={(value) => {
            setCandidate(value);
            setOutcome(undefined);
          }}
        />
        <NativeActionButton
          label={t("Test rule")}
          prominence="secondary"
          busy={busy}
          disabled={!toolName.trim()}
          onPress={() => void run(preview, t("Could not preview rule"))}
        />
        {outcome && (
          <Text
            accessibilityLiveRegion="polite"
            style={[typeScale.secondary, { color: foreground }]}
          >
            {`${t("Current")}: ${t(OUTCOME_LABELS[outcome.before])} → ${t("Preview")}: ${t(OUTCOME_LABELS[outcome.after])}`}
          </Text>
        )}
      </View>
      <ErrorText>{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { paddingBottom: 16 },
  controls: { paddingHorizontal: 16, gap: 12 },
});
