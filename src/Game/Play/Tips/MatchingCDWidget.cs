using Engine.Interface;

namespace Veyra.Play.Tips;

/// How long something still takes that the player waits for.
public sealed class MatchingCDWidget : UIWidget<MatchingCDWidgetView>
{
    Action? clickAction;

    /// Who gives an action lets the player end it.
    public void SetInfo(string tips, string time, Action? clickAction)
    {
        View.teamJoinStatusLabelPro.value = tips;
        View.numberLabelPro.value = time;
        this.clickAction = clickAction;
        View.closeButton.Style.Display = clickAction == null ? Display.None : Display.Flex;
    }

    public void SetImage(string leftImage, string rightImage)
    {
        MuiUtil.ShowPicture(View.leftImage, leftImage).Forget();
        MuiUtil.ShowPicture(View.rightImage, rightImage).Forget();
    }

    protected override Task OnCreate()
    {
        View.closeButton.onClick = () => clickAction?.Invoke();
        return Task.CompletedTask;
    }
}
