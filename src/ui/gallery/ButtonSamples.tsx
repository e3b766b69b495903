import { useI18n } from "@/i18n/useI18n";
import {
  type ActionButtonProps,
  NativeActionButton,
  type Prominence,
} from "../controls/NativeActionButton";
import { LoadFailure } from "../layout/LoadState";
import { PageError, PageMessages, PageNotice } from "../layout/PageMessages";
import { SheetCloseButton } from "../sheets/SheetCloseButton";
import { Samples, Section } from "./Section";

const PROMINENCES: Prominence[] = ["primary", "secondary", "destructive", "quiet", "plain"];

const STATES: [name: string, props: ActionButtonProps][] = [
  ["at rest", {}],
  ["with an icon", { icon: { android: "add" } }],
  ["disabled", { disabled: true }],
  ["busy", { busy: true }],
  ["compact", { size: "compact", icon: { android: "refresh" } }],
];

export function ButtonSamples() {
  const { t } = useI18n();
  return (
    <Section title="Buttons">
      <NativeActionButton label={t("Save")} />
      <NativeActionButton label={t("Remove header")} prominence="destructive" />
      {PROMINENCES.map((prominence) => (
        <Samples key={prominence}>
          {STATES.map(([name, props]) => (
            <NativeActionButton
              key={name}
              label={t("Retry")}
              prominence={prominence}
              fill={false}
              {...props}
            />
          ))}
        </Samples>
      ))}
      <Samples>
        <NativeActionButton variant="text" label={t("Edit name")} fill={false} />
        <NativeActionButton
          variant="text"
          label={t("Remove header")}
          prominence="destructive"
          fill={false}
        />
        <NativeActionButton variant="rectangular" label={t("Save")} fill={false} />
        <NativeActionButton
          variant="rectangular"
          label={t("Cancel")}
          prominence="secondary"
          fill={false}
        />
      </Samples>
      <Samples>
        <NativeActionButton label={t("Light")} selected fill={false} />
        <NativeActionButton label={t("Dark")} selected={false} fill={false} />
        <NativeActionButton
          accessibilityLabel={t("Add header")}
          icon={{ android: "add", size: 24 }}
          prominence="plain"
        />
        <SheetCloseButton onPress={() => {}} />
      </Samples>
      <LoadFailure
        message="The models could not be loaded. Check your connection."
        onRetry={() => {}}
      />
      <PageMessages>
        <PageError onRetry={() => {}}>{t("Could not load integrations")}</PageError>
      </PageMessages>
      <PageMessages>
        <PageNotice>{t("Saved.")}</PageNotice>
      </PageMessages>
    </Section>
  );
}
