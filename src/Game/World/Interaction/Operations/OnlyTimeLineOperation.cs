using Veyra.Config;

namespace Veyra.World.Interaction;

/// Nothing to win: the timeline alone leads to the end.
public sealed class OnlyTimeLineOperation() : OperationBase(ConfigEnum.InteractType.PlayTimeline)
{
    public override bool IsFinish() => false;

    protected override void Reset() { }
}
