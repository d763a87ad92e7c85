/*
 * Holds one tip widget that is made when the panel opens and then only filled, shown or hidden, so
 * that a later tip overwrites the earlier one.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Where the tips on failed requests appear.
public sealed class NetPopUpsPanel : UIPanel
{
    NetTipWidget? _netTipWidget;

    public override PanelEnum Name => PanelEnum.NetPopUps;

    public override Type ViewType => typeof(NetPopUpsView);

    public void SetData(NetTipInfo info) => ShowTipsWidget(info);

    public void ShowTipsWidget(NetTipInfo info)
    {
        // Until `OnOpen` has made the widget, or if it could not be made, a tip is dropped without
        // a word.
        if (_netTipWidget?.RootElement is not { } root)
            return;
        _netTipWidget.SetNetErrorInfo(info);
        root.Style.Display = Display.Flex;
    }

    public void HideTipsWidget()
    {
        if (_netTipWidget?.RootElement is { } root)
            root.Style.Display = Display.None;
    }

    protected override async Task OnOpen()
    {
        _netTipWidget = await UIManager.CreateWidget<NetTipWidget>();
        if (_netTipWidget == null)
            return;
        ((NetPopUpsView)_baseView!).popupsGroup.Add(_netTipWidget.RootElement!);
        // The new widget stays out of sight until the first tip has filled it.
        HideTipsWidget();
    }
}
