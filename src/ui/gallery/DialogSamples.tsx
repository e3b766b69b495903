import { useState } from "react";
import { useI18n } from "@/i18n/useI18n";
import { NameDialog } from "../controls/NameDialog";
import { NativeActionButton } from "../controls/NativeActionButton";
import { TextFieldDialog } from "../controls/TextFieldDialog";
import { presentMessageActionSheet } from "../sheets/actionSheet";
import { useResolvedAppearance } from "../theme/useTheme";
import { Samples, Section } from "./Section";

export function DialogSamples() {
  const { t } = useI18n();
  const colorScheme = useResolvedAppearance();
  const [open, setOpen] = useState<"name" | "password">();
  const [text, setText] = useState("Ada Lovelace");
  const close = () => setOpen(undefined);
  const chooseVersion = () =>
    presentMessageActionSheet({
      title: "Version",
      actions: ["Today, 14:02", "Yesterday", "Monday", "The first one"].map((label) => ({
        text: label,
      })),
      selected: 1,
      cancel: t("Cancel"),
      more: t("More"),
      colorScheme,
    });
  return (
    <Section title="Dialogs and sheets">
      <Samples>
        <NativeActionButton
          label={t("Edit name")}
          prominence="secondary"
          fill={false}
          onPress={() => setOpen("name")}
        />
        <NativeActionButton
          label="A wrong password"
          prominence="secondary"
          fill={false}
          onPress={() => setOpen("password")}
        />
        <NativeActionButton
          label="Choose a version"
          prominence="secondary"
          fill={false}
          onPress={chooseVersion}
        />
      </Samples>
      {open === "name" && (
        <NameDialog draft={text} saving={false} onChange={setText} onSave={close} onClose={close} />
      )}
      {open === "password" && (
        <TextFieldDialog
          title="Confirm it's you"
          label="Password"
          submitLabel="Continue"
          value={text}
          error="This password is not right."
          saving={false}
          input={{ secureTextEntry: true }}
          extraAction={{ label: "Email me a code", onPress: close }}
          onChange={setText}
          onSubmit={close}
          onClose={close}
        />
      )}
    </Section>
  );
}
