using Engine.Interface;
using Engine.Platform;

namespace Veyra.Play.Start;

/// <summary>Shows the game's filing number on the title. A click opens its page.</summary>
public sealed class ApprovalDocWidget : UIWidget<ApprovalDocWidgetView>
{
    internal static string FilingNumber { get; set; } = "";

    internal static string FilingPage { get; set; } = "";

    protected override Task OnCreate()
    {
        View.ICPLabel.Text = FilingNumber;
        if (FilingPage != "")
            View.ICPLabel.On<PointerDownEvent>(static _ => Browser.Open(FilingPage));
        return Task.CompletedTask;
    }
}
