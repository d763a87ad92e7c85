/*
 * Creates one hidden NetTipWidget when the panel opens and reuses it for each message, filling it
 * before making it visible.
 */
namespace Veyra.Play.Start;

/// <summary>Panel that shows messages about failed requests.</summary>
public sealed class NetPopUpsPanel : UIPanel<NetPopUpsView>
{
    NetTipWidget? netTipWidget;

    public void SetData(NetTipInfo info) => ShowTipsWidget(info);

    public void ShowTipsWidget(NetTipInfo info)
    {
        // A message that comes before OnOpen has created the widget is ignored and isn't kept for
        // later.
        if (netTipWidget?.RootElement is not { } root)
            return;
        netTipWidget.SetNetErrorInfo(info);
        root.IsShown = true;
    }

    public void HideTipsWidget()
    {
        if (netTipWidget?.RootElement is { } root)
            root.IsShown = false;
    }

    protected override async Task OnOpen()
    {
        netTipWidget = await UIManager.CreateWidget<NetTipWidget>();
        if (netTipWidget == null)
            return;
        View.popupsGroup.Add(netTipWidget.RootElement!);
        HideTipsWidget();
    }
}
