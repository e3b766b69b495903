/** What bots always or never may do. Rules come from answers in chats; here they are changed. */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import { useI18n } from "@/i18n/useI18n";
import { Mascot } from "@/ui/brand/Mascot";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useSettingsTarget } from "../useSettingsTarget";
import { ApprovalRulePreviewForm } from "./ApprovalRulePreviewForm";
import {
  CANDIDATE_LABELS,
  type Candidate,
  candidatesFor,
  EFFECT_LABELS,
  ruleTitle,
  withStoredRule,
} from "./ruleTexts";

type Rule = ActionApprovalRule;

export function ApprovalRules() {
  const { t } = useI18n();
  const { target, rpc } = useSettingsTarget();
  const { rules, loaded, busy, error, change } = useRules();
  const [previewed, setPreviewed] = useState<string>();
  const togglePreview = ({ id }: Rule) => setPreviewed(previewed === id ? undefined : id);
  return (
    <SettingsPage>
      <LoadState {...loaded} error={error ? undefined : loaded.error} />
      <PageError>{error}</PageError>
      {rules?.length === 0 && (
        <View style={styles.empty}>
          <Mascot pose="decision" size={112} />
        </View>
      )}
      <SettingsGroup>
        {rules?.flatMap((rule) => [
          <SettingsMenuRow
            key={rule.id}
            title={ruleTitle(rule)}
            value={t(EFFECT_LABELS[rule.effect])}
            dimmed={busy}
            actions={[
              { id: "preview", title: t("Preview") },
              ...candidatesFor(rule).map((candidate) => ({
                id: candidate,
                title: t(CANDIDATE_LABELS[candidate]),
                state: candidate === rule.effect ? ("on" as const) : ("off" as const),
                attributes: { destructive: candidate === "remove" },
              })),
            ]}
            onAction={(chosen) => {
              if (busy) return;
              if (chosen === "preview") togglePreview(rule);
              else void change(rule, chosen as Candidate);
            }}
          />,
          previewed === rule.id && (
            // What was tried with another rule, or before a change, says nothing about this one.
            <ApprovalRulePreviewForm
              key={`${rule.id} ${JSON.stringify(rules)}`}
              rule={rule}
              scope={target.scope}
              rpc={rpc}
            />
          ),
        ])}
      </SettingsGroup>
    </SettingsPage>
  );
}

function useRules() {
  const { t } = useI18n();
  const { target, query, rpc } = useSettingsTarget();
  const { scope } = target;
  const loaded = useLoaded(query("approvalRules/list", { scope }));
  const { busy, error, run } = useAction();

  const remove = async ({ id }: Rule) => {
    await rpc("approvalRules/remove", { scope, id });
    loaded.show((rules) => rules.filter((rule) => rule.id !== id));
  };
  const set = async (rule: Rule, effect: "always_allow" | "deny") => {
    const { matchKind, matchValue } = rule;
    if (effect === rule.effect || matchKind === "category") return;
    const stored = await rpc("approvalRules/set", { scope, effect, matchKind, matchValue });
    loaded.show((rules) => withStoredRule(rules, rule, stored));
  };
  const change = (rule: Rule, to: Candidate) =>
    run(
      () => (to === "remove" ? remove(rule) : set(rule, to)),
      t("Could not save that preference"),
    );
  return { rules: loaded.data, loaded, busy, error, change };
}

const styles = StyleSheet.create({ empty: { alignItems: "center", paddingVertical: 48 } });
