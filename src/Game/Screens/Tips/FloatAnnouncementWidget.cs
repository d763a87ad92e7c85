using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A line that runs through a strip from right to left, again and again.
public sealed class FloatAnnouncementWidget : UIWidget
{
    const float SCROLL_SPEED = 60;

    float _duration, running, place;
    bool _isMarqueeRunning;

    public override WidgetEnum Name => WidgetEnum.FloatAnnouncementWidget;

    public override Type ViewType => typeof(FloatAnnouncementWidgetView);

    FloatAnnouncementWidgetView View => (FloatAnnouncementWidgetView)_baseView!;

    /// For so many seconds, or until another message comes when that is 0 or less. An empty one ends it.
    public void SetInfo(string msg, float duration)
    {
        if (string.IsNullOrEmpty(msg))
        {
            StopMarquee(true);
            return;
        }
        View.announcement1LabelPro.value = msg;
        (_isMarqueeRunning, _duration, running, place) = (true, duration, 0, 0);
        // It shows itself when the width of the strip is known.
        View.announcement1LabelPro.Style.Visibility = Visibility.Hidden;
        RootElement!.Style.Display = Display.Flex;
    }

    public void StopMarquee(bool isClose)
    {
        _isMarqueeRunning = false;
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
        if (!_isMarqueeRunning)
            return;
        running += deltaTime;
        if (_duration > 0 && running >= _duration)
        {
            StopMarquee(true);
            return;
        }
        var (label, strip) = (View.announcement1LabelPro, View.floatAnnouncementWidget.Box.Width);
        var text = label.label.MeasureWidth(label.value);
        if (!(strip > 0 && text > 0))
            return;
        place = (place + deltaTime * SCROLL_SPEED) % (strip + text);
        label.Style.Translate = new Length2(strip - place, 0);
        label.Style.Visibility = Visibility.Visible;
    }
}
