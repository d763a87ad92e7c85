/*
 * Shows two texts and two pictures for a running wait, with a close button that runs the caller's
 * action.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// How long something still takes that the player waits for.
public sealed class MatchingCDWidget : UIWidget
{
    Action? _clickAction;

    public override WidgetEnum Name => WidgetEnum.MatchingCDWidget;

    public override Type ViewType => typeof(MatchingCDWidgetView);

    MatchingCDWidgetView View => (MatchingCDWidgetView)_baseView!;

    /// Who gives an action lets the player end it.
    public void SetInfo(string tips, string time, Action? clickAction)
    {
        (View.teamJoinStatusLabelPro.value, View.numberLabelPro.value, _clickAction) = (tips, time, clickAction);
        View.closeButton.Style.Display = clickAction == null ? Display.None : Display.Flex;
    }

    public void SetImage(string leftImage, string rightImage)
    {
        // Both pictures are started without waiting, so SetImage may return before either is
        // there.
        MuiUtil.ShowPicture(View.leftImage, leftImage).Forget();
        MuiUtil.ShowPicture(View.rightImage, rightImage).Forget();
    }

    protected override Task OnCreate()
    {
        // The handler reads the field at the click, not now. So it is set once, serves the action
        // of whichever SetInfo came last, and does nothing when that was null.
        View.closeButton.onClick = () => _clickAction?.Invoke();
        return Task.CompletedTask;
    }
}
