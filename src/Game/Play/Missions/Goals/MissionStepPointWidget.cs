namespace Veyra.Play.Missions;

/// <summary>A point that stands for one round of a goal.</summary>
public sealed class MissionStepPointWidget : UIWidget<MissionStepPointWidgetView>
{
    public void SetRoundStyle(RoundStyle style)
    {
        View.incompleteGroup.IsShown = style == RoundStyle.Init;
        View.acquiredGroup.IsShown = style == RoundStyle.Has;
        View.doneVector.IsShown = style == RoundStyle.Finish;
    }
}
