using Veyra.Config;

namespace Veyra.World.Interaction;

/// So many presses, however slow.
public sealed class SequenceClicksOperation() : OperationBase(ConfigEnum.InteractType.QTESequenceClicks)
{
    int clickCount;

    public override bool IsFinish() => clickCount >= Rules.clickCount;

    public void Click()
    {
        if (!IsRunning)
            return;
        if (IsFinish())
        {
            EventManager.SendEvent(InteractionEvents.QteFinish);
            return;
        }
        clickCount++;
        if (IsFinish())
            EventManager.SendEvent(InteractionEvents.GameWon);
    }

    protected override void Reset() => clickCount = 0;
}
