namespace Veyra.Play.Tips;

/// <summary>Shows how long the player still has to wait, for example for a match.</summary>
public sealed class MatchingCDWidget : UIWidget<MatchingCDWidgetView>
{
    Action? clickAction;

    /// <summary>Sets the text and the time. With an action there is a button that cancels the waiting.</summary>
    public void SetInfo(string tips, string time, Action? clickAction)
    {
        View.teamJoinStatusLabelPro.value = tips;
        View.numberLabelPro.value = time;
        this.clickAction = clickAction;
        View.closeButton.IsShown = clickAction != null;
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
