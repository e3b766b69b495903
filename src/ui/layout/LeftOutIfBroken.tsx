/** One of many that can't be drawn is left out, and the others stay. */
import { Component, type ReactNode } from "react";
import { RENDER_ERROR, reportMobileError } from "@/client/monitoring/errorReporter";

interface Props {
  children: ReactNode;
}

export class LeftOutIfBroken extends Component<Props, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    reportMobileError(error, RENDER_ERROR);
  }

  /** A reply that grows may only have been broken for a moment. */
  override componentDidUpdate({ children }: Props) {
    if (this.state.failed && children !== this.props.children) this.setState({ failed: false });
  }

  override render() {
    return this.state.failed ? null : this.props.children;
  }
}
