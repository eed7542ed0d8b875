import { Component, type ReactNode } from 'react';
import { tr } from '../page/globals.ts';

/** Keeps the pet and the tabs when a screen fails. */
export class Boundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  override componentDidCatch(error: unknown) {
    reportError(error); // the page's error reporter hears of it
  }
  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <div className="panel-body quiet-page" role="alert">
        <h2>{tr('Esta tela não abriu.')}</h2>
        <p className="hint">{tr('Suas tarefas estão salvas.')}</p>
        <button type="button" className="btn after" onClick={() => this.setState({ failed: false })}>
          {tr('tentar de novo')}
        </button>
      </div>
    );
  }
}
