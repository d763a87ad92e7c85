using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>A key game that is won by a number of presses, without a time limit.</summary>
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
