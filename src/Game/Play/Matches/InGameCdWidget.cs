using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Shows the remaining time of a loot run. It turns yellow in the last minute, and red for the last seconds.</summary>
public sealed class InGameCdWidget : UIWidget<InGameCdWidgetView>
{
    static readonly Color yellow = ColorEx.FromHex("#EAC26C"), red = ColorEx.FromHex("#F83E3E");

    Element? sign;
    int shown = -1;

    public void Update(int seconds)
    {
        if (seconds == shown)
            return;
        shown = seconds;
        var color = seconds switch { <= 19 => red, < 60 => yellow, _ => Color.White };
        sign!.Style.BackgroundTint = color;
        View.timeDisplayLabelPro.SetTextColor(color);
        View.timeDisplayLabelPro.value = TimeManager.GetTimeFormat(seconds);
    }

    protected override Task OnCreate()
    {
        sign = RootElement!.Find("clock");
        return Task.CompletedTask;
    }
}
