import { kidsCopy } from "@/shared/kids/kidsCopy";
import { LoadState } from "@/ui/layout/LoadState";

const { error, retry, loading } = kidsCopy.states;

interface Props {
  failed: boolean;
  reload: () => Promise<void>;
}

export const KidsLoadState = ({ failed, reload }: Props) => (
  <LoadState error={failed ? error : undefined} reload={reload} label={loading} retry={retry} />
);
