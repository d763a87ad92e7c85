using Engine.Interface;

namespace Veyra.Play.Tips;

/// A line that runs through a strip from right to left, again and again.
public sealed class FloatAnnouncementWidget : UIWidget<FloatAnnouncementWidgetView>
{
    const float ScrollSpeed = 60;

    float duration, running, place;
    bool isMarqueeRunning;

    /// For so many seconds, or until another message comes when that is 0 or less. An empty one ends it.
    public void SetInfo(string msg, float duration)
    {
        if (string.IsNullOrEmpty(msg))
        {
            StopMarquee(true);
            return;
        }
        View.announcement1LabelPro.value = msg;
        isMarqueeRunning = true;
        this.duration = duration;
        running = 0;
        place = 0;
        // It shows itself when the width of the strip is known.
        View.announcement1LabelPro.Style.Visibility = Visibility.Hidden;
        RootElement!.Style.Display = Display.Flex;
    }

    public void StopMarquee(bool isClose)
    {
        isMarqueeRunning = false;
        View.announcement1LabelPro.Style.Visibility = Visibility.Hidden;
        if (isClose)
            RootElement!.Style.Display = Display.None;
    }

    protected override Task OnCreate()
    {
        View.announcement2LabelPro.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!isMarqueeRunning)
            return;
        running += deltaTime;
        if (duration > 0 && running >= duration)
        {
            StopMarquee(true);
            return;
        }
        var label = View.announcement1LabelPro;
        var strip = View.floatAnnouncementWidget.Box.Width;
        var text = label.label.MeasureWidth(label.value);
        if (!(strip > 0 && text > 0))
            return;
        place = (place + deltaTime * ScrollSpeed) % (strip + text);
        label.Style.Translate = new Length2(strip - place, 0);
        label.Style.Visibility = Visibility.Visible;
    }
}
