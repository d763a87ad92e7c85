using Engine.Interface;

namespace Veyra.Play.Missions;

/// <summary>A point that stands for one round of a goal.</summary>
public sealed class MissionStepPointWidget : UIWidget<MissionStepPointWidgetView>
{
    public void SetRoundStyle(RoundStyle style)
    {
        Show(View.incompleteGroup, style == RoundStyle.Init);
        Show(View.acquiredGroup, style == RoundStyle.Has);
        Show(View.doneVector, style == RoundStyle.Finish);
    }

    static void Show(Element mark, bool isShown) => mark.Style.Display = isShown ? Display.Flex : Display.None;
}
