/*
 * Shows the privacy notice and reports acceptance through `onAccept`. It stores no consent itself,
 * so the caller has to remember the answer and remove the gate. Refusing or opening the policy
 * only changes the messages inside the dialog, and the player can still accept afterwards.
 */
import { useState } from 'react';
import { bootMark } from '../../platform/bootMark';
import { openPrivacyPolicy, policyVersion } from '../../platform/privacy';
import { isLegacyIosGpuFallback } from '../../platform/webView';
import { Dialog } from '../../ui/Dialog';
import './privacy.css';

/**
 * Has the same fields as `short`, so the component can pick either one without further cases.
 */
const full = {
  welcome: '欢迎使用《za·烽烟列阵》。请您在进入游戏前阅读并确认《隐私政策》，了解我们处理个人信息的目的、方式和范围。',
  points: [
    '游戏进度、设置和存档默认保存在本机，不会上传到我们的服务器。',
    '观看激励广告前会初始化广告 SDK，SDK 可能因广告投放、反作弊和基础统计处理必要的设备与网络信息。',
  ],
  noPolicy: '隐私政策链接未正确配置，请检查 csv/privacy_config.csv 中的 policyUrl。',
  refused: '如不同意隐私政策，我们无法继续向您提供游戏服务。您可以重新阅读后选择同意。',
};

/** For old iOS web views: short enough to need no scrolling. */
const short = {
  welcome:
    '欢迎使用《za·烽烟列阵》。请您在进入游戏前阅读并确认《隐私政策》。游戏进度与设置默认保存在本机；观看激励广告前，广告 SDK 可能处理投放、反作弊及基础统计所需的设备与网络信息。',
  points: [],
  noPolicy: '隐私政策链接未正确配置，请联系开发者。',
  refused: '如不同意隐私政策，我们无法继续提供游戏服务。',
};

/** The player must accept the present version of the privacy policy before he can play. */
export function PrivacyConsentGate({ onAccept }: { readonly onAccept: () => void }) {
  // The function runs only on mounting, so the wording and the test id can't change while the
  // dialog is open.
  const [isLegacy] = useState(() => isLegacyIosGpuFallback());
  // Set anew on each press: a failed opening shows the warning, and a later successful one removes
  // it.
  const [isPolicyMissing, setPolicyMissing] = useState(false);
  // Is never reset here, so the refusal text stays once it has been shown.
  const [isRefused, setRefused] = useState(false);
  // The short version has no points, and the list element is then left out entirely.
  const { welcome, points, noPolicy, refused } = isLegacy ? short : full;
  const accept = () => {
    // The mark is set before `onAccept`, which may take this gate off the screen.
    if (isLegacy) bootMark('legacy_safe_privacy_accepted');
    onAccept();
  };
  return (
    <Dialog
      title="隐私政策提示"
      onDismiss={null}
      actions={<span className="label">版本：{policyVersion}</span>}
      className="privacy"
      testId={isLegacy ? 'legacy-ios-safe-privacy' : undefined}
    >
      <div className="text scroll">
        <p>{welcome}</p>
        {points.length > 0 && (
          <ul>
            {points.map((point) => (
              <li key={point}>{point}</li>
            ))}
          </ul>
        )}
        <button
          type="button"
          className="btn"
          data-testid="privacy-open-policy"
          onClick={() => setPolicyMissing(!openPrivacyPolicy())}
        >
          查看完整隐私政策
        </button>
      </div>
      <div role="status">
        {isPolicyMissing && <p className="warn">{noPolicy}</p>}
        {isRefused && <p className="bad">{refused}</p>}
      </div>
      <div className="answers">
        <button type="button" className="btn" onClick={() => setRefused(true)}>
          不同意
        </button>
        <button type="button" className="btn main" data-testid="privacy-accept" onClick={accept}>
          同意并继续
        </button>
      </div>
    </Dialog>
  );
}
