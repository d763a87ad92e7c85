namespace Veyra.Play.Tips;

/// The title of a page with the way back.
public sealed class PageTitleWidget : UIWidget<PageTitleWidgetView>
{
    public void Init(string title, Action? backEvent)
    {
        View.conTitleLabel.Text = title;
        View.backButton.onClick = backEvent;
    }
}
