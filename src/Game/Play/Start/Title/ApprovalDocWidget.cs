using Engine.Interface;
using Engine.Platform;

namespace Veyra.Play.Start;

/// The small print of the title. Who presses the filing number looks it up.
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
