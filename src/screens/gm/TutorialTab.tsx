/*
 * Lets the game master pick a step of the tutorial, read its hint and jump to it.
 */
import { useState } from 'react';
import { onJumpToTutorialCheckpoint } from '../../game/tutorialGm';
import { tutorialGuideSteps } from '../../game/tutorialStageGm';
import { Card, Select } from './fields';

/**
 * Built once when the module loads. The number is only part of the label; selection and lookup go
 * by id.
 */
const steps = tutorialGuideSteps.map(({ id, order, goal }) => ({ id, label: `${order}. ${goal}` }));

export function TutorialTab() {
  // Without any steps this is empty, which keeps the jump button disabled.
  const [stepId, setStepId] = useState(steps[0]?.id ?? '');
  return (
    <div className="gm-cards">
      <Card
        title="教程步骤跳转"
        note="选择要验证的教程阶段。载入时会重置当前场景，并准备该步骤所需的队伍、委托、战斗或战果状态。"
      >
        <Select label="步骤" choices={steps} value={stepId} onChange={setStepId} />
        <p>{tutorialGuideSteps.find(({ id }) => id === stepId)?.hint}</p>
        <button type="button" className="btn" disabled={!stepId} onClick={() => onJumpToTutorialCheckpoint(stepId)}>
          跳转到该步骤
        </button>
      </Card>
    </div>
  );
}
