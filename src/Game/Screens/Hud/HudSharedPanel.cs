using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What all scenes show alike.
[StandIn("hit marks, the quick menu on another player, news, attributes, dying and revival")]
public sealed partial class HudSharedPanel : UIPanel
{
    HudBottomBarWidget? _bottomBarWidget;

    public override PanelEnum Name => PanelEnum.HudShared;

    public override Type ViewType => typeof(HudSharedView);

    protected override async Task OnOpen()
    {
        await InitBottomBarWidget();
        await UIManager.PreloadWidget(WidgetEnum.HudRoleNameWidget);
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        EventManager.Subscribe(EventId.EnterGame, InGame);
        EventManager.Subscribe(EventId.EnterDefault, InDefault);
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe(EventId.EnterGame, InGame);
        EventManager.Unsubscribe(EventId.EnterDefault, InDefault);
    }

    protected override void OnClear()
    {
        _bottomBarWidget?.Clear();
        MuiUtil.ClearWidgets(_roleNameWidgets);
    }

    async Task InitBottomBarWidget()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        _bottomBarWidget = await UIManager.CreateWidget<HudBottomBarWidget>();
        if (_bottomBarWidget?.RootElement is not { } root)
            return;
        ((HudSharedView)_baseView!).bottomBarGroup.Add(root);
        InDefault();
    }

    void InGame() => _bottomBarWidget?.Init(HudBottomBarWidget.HudBottomBarTipsType.InGame);

    void InDefault() => _bottomBarWidget?.Init(HudBottomBarWidget.HudBottomBarTipsType.Default);
}
