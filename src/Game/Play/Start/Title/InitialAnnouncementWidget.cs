namespace Veyra.Play.Start;

/// <summary>Shows the text of the news below a picture of the city.</summary>
public sealed class InitialAnnouncementWidget : UIWidget<InitialAnnouncementWidgetView>
{
    public void Show(string text)
    {
        View.bannerGroup.IsShown = text != "";
        if (text == "")
            View.announcementLabel.Text = "#暂无公告";
        else
            View.announcementLabel.Written = text;
    }
}
