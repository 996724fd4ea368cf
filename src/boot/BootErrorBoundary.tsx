/*
 * Catches what its children throw while rendering and puts a notice with the error's text in their
 * place. React first takes the new state from getDerivedStateFromError and renders again from it,
 * then calls componentDidCatch, which reports the error through bootMark.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { bootMark } from '../platform/bootMark';
import './boot.css';

interface State {
  readonly message?: string;
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/** Shows the error, instead of an empty page, when the game can't start or a screen throws. */
export class BootErrorBoundary extends Component<{ readonly children: ReactNode }, State> {
  override state: State = {};

  static getDerivedStateFromError(error: unknown): State {
    return { message: messageOf(error) };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    bootMark('render_error', { message: messageOf(error), componentStack: componentStack ?? '' });
  }

  override render() {
    const { message } = this.state;
    // Compared with undefined instead of tested for truth, so that an error with an empty message
    // still brings up the notice.
    if (message === undefined) return this.props.children;
    return (
      <main className="boot-notice" role="alert">
        <section>
          <h1>游戏界面启动失败</h1>
          <p>请截屏当前错误信息并发给开发者；游戏数据仍保留在本机。</p>
          <pre>{message}</pre>
        </section>
      </main>
    );
  }
}
