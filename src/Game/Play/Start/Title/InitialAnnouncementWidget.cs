using Engine.Interface;

namespace Veyra.Play.Start;

/// What the news say, below a picture of the city.
public sealed class InitialAnnouncementWidget : UIWidget<InitialAnnouncementWidgetView>
{
    public void Show(string text)
    {
        View.bannerGroup.Style.Display = text == "" ? Display.None : Display.Flex;
        if (text == "")
            View.announcementLabel.Text = "#暂无公告";
        else
            View.announcementLabel.Written = text;
    }
}
