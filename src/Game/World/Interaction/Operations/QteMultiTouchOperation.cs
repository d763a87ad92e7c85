/*
 * Presses raise the gauge through Click and time lowers it through OnUpdate; both go through Move,
 * which limits the value, reports the change and announces the win. A full gauge no longer drains.
 */
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>A key game that is won by filling a gauge with quick presses. The gauge drains by itself.</summary>
public sealed class QteMultiTouchOperation() : OperationBase(ConfigEnum.InteractType.QTEMultiTouch)
{
    const float Full = 100;

    float progress, sinceClick, untilDrain;

    public override bool IsFinish() => progress >= Full;

    public void Click()
    {
        if (!IsRunning || sinceClick < Rules.buttonCoolDownTime)
            return;
        (sinceClick, untilDrain) = (0, Rules.intervalTime);
        if (IsFinish())
            EventManager.SendEvent(InteractionEvents.QteFinish);
        else
            Move(Rules.addValue, Rules.addValueTime);
        GoOn();
    }

    /// <summary>
    /// Since sinceClick starts at 0, the first press also has to wait for the cooldown.
    /// </summary>
    protected override void Reset() => (progress, sinceClick, untilDrain) = (0, 0, Rules.intervalTime);

    protected override void OnUpdate(float deltaTime)
    {
        if (IsFinish())
            return;
        sinceClick += deltaTime;
        // An empty gauge doesn't count down. With intervalTime 1 and reduceValueTime 0.5, drains
        // come about 1, 1.5 and 2 seconds after a press.
        if (progress == 0 || (untilDrain -= deltaTime) > 0)
            return;
        untilDrain = Rules.reduceValueTime;
        Move(-Rules.reduceValue, Rules.reduceValueTime);
    }

    void Move(float by, float seconds)
    {
        var before = progress;
        // A press worth 10 at 95 gives exactly 100, which wins.
        progress = Math.Clamp(progress + by, 0, Full);
        EventManager.SendEvent(InteractionEvents.QteContinuousProgress, before, progress, seconds);
        if (IsFinish())
            EventManager.SendEvent(InteractionEvents.GameWon);
    }
}
