namespace Veyra.Play.Tips;

/// <summary>Title of a page with a back button.</summary>
public sealed class PageTitleWidget : UIWidget<PageTitleWidgetView>
{
    public void Init(string title, Action? backEvent)
    {
        View.conTitleLabel.Text = title;
        View.backButton.onClick = backEvent;
    }
}
