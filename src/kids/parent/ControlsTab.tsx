/** What the child may do, for how long, and on which devices. Each change is stored at once. */
import { View } from "react-native";
import type { ChildFeatures } from "@/contract/kids/controls";
import { TUTOR_SUBJECTS, type TutorSubject } from "@/contract/kids/kidsValues";
import {
  dailyLimitMax,
  isYoungerChildBand,
  minRestHours,
  restHours,
} from "@/shared/kids/bandLimits";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { NativeStepper } from "@/ui/controls/NativeStepper";
import { NativeTimeField } from "@/ui/controls/NativeTimeField";
import { SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { ProfileActions } from "./ProfileActions";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.controls;
const SHORTEST_DAY = 15;
const STEP = 15;

export function ControlsTab(props: TabProps) {
  const { dashboard, data } = props;
  const { controls, profile } = data;
  const { changeControls } = dashboard;
  const { ageBand } = profile;
  const longest = dailyLimitMax(ageBand);
  const isYoung = isYoungerChildBand(ageBand);
  const { dailyLimitMinutes, contentLevel, visibility } = controls;
  return (
    <>
      <SettingsGroup label={copy.dailyLimit} footer={copy.dailyLimitHelp}>
        <NativeStepper
          label={`${dailyLimitMinutes} ${copy.minutes}`}
          value={dailyLimitMinutes}
          min={SHORTEST_DAY}
          max={longest}
          step={STEP}
          onChange={(next) => {
            const by = next - dailyLimitMinutes;
            void changeControls((held) => ({
              dailyLimitMinutes: Math.min(
                longest,
                Math.max(SHORTEST_DAY, held.dailyLimitMinutes + by),
              ),
            }));
          }}
        />
      </SettingsGroup>
      <QuietHours {...props} />
      <Features {...props} />
      <SettingsGroup label={copy.content}>
        <View style={{ padding: 12 }}>
          <NativeSegmentedControl
            accessibilityLabel={copy.content}
            value={contentLevel}
            disabled={isYoung}
            options={[
              { value: "kids", label: copy.kids },
              { value: "teen", label: copy.teen },
            ]}
            onChange={(level) => void changeControls(() => ({ contentLevel: level }))}
          />
        </View>
      </SettingsGroup>
      <DirectAnswers {...props} />
      <SettingsGroup label={copy.visibility}>
        <SettingsRow title={visibility === "full" ? copy.visibilityFull : copy.visibilitySummary} />
      </SettingsGroup>
      <ProfileActions {...props} />
    </>
  );
}

function QuietHours({ dashboard, data: { controls, profile } }: TabProps) {
  const shortest = minRestHours(profile.ageBand);
  const { start, end } = controls.quietHours;
  const change = (part: Partial<typeof controls.quietHours>) => {
    const next = { start, end, ...part };
    if (restHours(next.start, next.end) < shortest) return;
    void dashboard.changeControls(({ quietHours }) => ({ quietHours: { ...quietHours, ...part } }));
  };
  return (
    <SettingsGroup label={copy.quiet} footer={copy.restMin(shortest)}>
      <NativeTimeField
        title={copy.quietStart}
        value={start}
        onChange={(time) => change({ start: time })}
      />
      <NativeTimeField
        title={copy.quietEnd}
        value={end}
        onChange={(time) => change({ end: time })}
      />
    </SettingsGroup>
  );
}

function Features({ dashboard, data: { controls, profile } }: TabProps) {
  const isYoung = isYoungerChildBand(profile.ageBand);
  const { features } = controls;
  const rows: [keyof ChildFeatures, string, string?][] = [
    ["homeworkPhoto", copy.homeworkPhoto],
    ["voice", copy.voice],
    ["routines", copy.routines, copy.routinesHelp],
    ["web", copy.web],
    ["computer", copy.computer, isYoung ? copy.computerBand : undefined],
  ];
  // Photos of homework can be switched off, and not on again.
  const shown = rows.filter(([feature]) => feature !== "homeworkPhoto" || features[feature]);
  return (
    <SettingsGroup>
      {shown.map(([feature, label, detail]) => (
        <SettingsSwitch
          key={feature}
          label={label}
          detail={detail}
          value={features[feature]}
          disabled={feature === "computer" && isYoung}
          onChange={(isOn) =>
            void dashboard.changeControls(() => ({ features: { [feature]: isOn } }))
          }
        />
      ))}
    </SettingsGroup>
  );
}

function DirectAnswers({ dashboard, data: { controls } }: TabProps) {
  const change = (subject: TutorSubject, isOn: boolean) =>
    void dashboard.changeControls(({ directAnswerSubjects }) => {
      const others = directAnswerSubjects.filter((each) => each !== subject);
      return { directAnswerSubjects: isOn ? [...others, subject] : others };
    });
  return (
    <SettingsGroup label={copy.directAnswers} footer={copy.directAnswersHelp}>
      {TUTOR_SUBJECTS.map((subject) => (
        <SettingsSwitch
          key={subject}
          label={copy.subjects[subject]}
          value={controls.directAnswerSubjects.includes(subject)}
          onChange={(isOn) => change(subject, isOn)}
        />
      ))}
    </SettingsGroup>
  );
}
