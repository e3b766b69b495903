/** Four questions after a sign-up. None has to be answered, and nobody waits for the answers. */
import { useRef, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import {
  SIGNUP_SURVEY_TEAM_SIZES,
  type SignupSurveyTeamSize,
  type SignupSurveyUse,
  signupSurveyAsksTeamSize,
  signupSurveyTeamSizeLabel,
} from "@/contract/account/signupSurvey";
import { useI18n } from "@/i18n/useI18n";
import { type Choice, MenuPickerMenu } from "@/ui/controls/MenuPicker";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { closeSettingsSheet } from "@/ui/navigation/settingsSheet";
import { useBackButton } from "@/ui/navigation/useBackButton";

interface Answers {
  reason: string;
  source: string;
  use?: SignupSurveyUse;
  teamSize?: SignupSurveyTeamSize;
}

/** Leaves out what was not answered, and the size of a team where there is none. */
export function signupSurveyAnswers({ reason, source, use, teamSize }: Answers) {
  return {
    ...(reason.trim() && { reason: reason.trim() }),
    ...(source.trim() && { source: source.trim() }),
    ...(use && { use }),
    ...(teamSize && signupSurveyAsksTeamSize(use) && { teamSize }),
  };
}

export function SignupSurvey() {
  const { t } = useI18n();
  const [answers, setAnswers] = useState<Answers>({ reason: "", source: "" });
  const isSent = useRef(false);
  // Whoever comes from signing up has no screen below this one, and would leave the app.
  useBackButton(true, closeSettingsSheet);
  const answer = (part: Partial<Answers>) => setAnswers((before) => ({ ...before, ...part }));
  const goOn = () => {
    if (isSent.current) return;
    isSent.current = true;
    rpc("onboarding/signupSurvey", signupSurveyAnswers(answers)).catch(() => {});
    closeSettingsSheet();
  };
  const heard = t("How did you hear about us?");
  const wanted = t("What do you most want Tuvi to help with?");
  return (
    <SettingsPage>
      <SettingsGroup>
        <ChoiceRow
          question={t("How will you use Tuvi?")}
          choices={[
            { key: "personal", label: t("Personal") },
            { key: "work", label: t("Work") },
            { key: "both", label: t("Both") },
          ]}
          chosen={answers.use}
          onChoose={(use) => answer({ use: use as SignupSurveyUse })}
        />
        {signupSurveyAsksTeamSize(answers.use) && (
          <ChoiceRow
            question={t("How big is your team?")}
            choices={SIGNUP_SURVEY_TEAM_SIZES.map((size) => ({
              key: size,
              label: signupSurveyTeamSizeLabel(size),
            }))}
            chosen={answers.teamSize}
            onChoose={(size) => answer({ teamSize: size as SignupSurveyTeamSize })}
          />
        )}
      </SettingsGroup>
      <SettingsGroup label={heard}>
        <SettingsInputRow
          accessibilityLabel={heard}
          maxLength={500}
          value={answers.source}
          onChangeText={(source) => answer({ source })}
        />
      </SettingsGroup>
      <SettingsGroup label={wanted}>
        <SettingsInputRow
          multiline
          accessibilityLabel={wanted}
          placeholder={t("Optional")}
          maxLength={2_000}
          value={answers.reason}
          onChangeText={(reason) => answer({ reason })}
        />
      </SettingsGroup>
      <NativeActionButton label={t("Continue")} prominence="primary" onPress={goOn} />
    </SettingsPage>
  );
}

interface ChoiceProps {
  question: string;
  choices: Choice[];
  chosen: string | undefined;
  onChoose: (key: string) => void;
}

function ChoiceRow({ question, choices, chosen, onChoose }: ChoiceProps) {
  return (
    <MenuPickerMenu label={question} choices={choices} value={chosen} onChange={onChoose}>
      <SettingsRow
        title={question}
        value={choices.find(({ key }) => key === chosen)?.label}
        chevron="down"
        accessibilityRole="button"
      />
    </MenuPickerMenu>
  );
}
