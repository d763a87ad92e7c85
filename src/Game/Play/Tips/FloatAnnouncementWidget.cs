using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>A text that runs from right to left through a strip, again and again.</summary>
public sealed class FloatAnnouncementWidget : UIWidget<FloatAnnouncementWidgetView>
{
    /// <summary>Speed of the text in pixels per second.</summary>
    const float ScrollSpeed = 60;

    float duration, running, place;
    bool isMarqueeRunning;

    /// <summary>
    /// Shows a message for the given number of seconds. With 0 or less it runs until the next message. An empty message ends it.
    /// </summary>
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
        // The text becomes visible when the width of the strip is known.
        View.announcement1LabelPro.Style.Visibility = Visibility.Hidden;
        RootElement!.IsShown = true;
    }

    public void StopMarquee(bool isClose)
    {
        isMarqueeRunning = false;
        View.announcement1LabelPro.Style.Visibility = Visibility.Hidden;
        if (isClose)
            RootElement!.IsShown = false;
    }

    protected override Task OnCreate()
    {
        View.announcement2LabelPro.IsShown = false;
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
