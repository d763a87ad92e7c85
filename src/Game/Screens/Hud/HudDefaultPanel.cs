using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// What one sees while playing.
[StandIn("the map, the phone, the team, missions, chat")]
public sealed class HudDefaultPanel : UIPanel
{
    readonly List<UIWidget> widgets = [];

    public override PanelEnum Name => PanelEnum.HudDefault;

    public override Type ViewType => typeof(HudDefaultView);

    protected override async Task OnOpen()
    {
        var view = (HudDefaultView)_baseView!;
        await Place<HudPlayerInfoWidget>(view.playerInfoGroup);
        await Place<HudPlayerLvWidget>(view.playerLvGroup);
        await Place<HudPlayerStatusWidget>(view.playerStatusGroup);
        await Place<HudCurrencyWidget>(view.currencyGroup);
        await Place<MiniMapWidget>(view.miniMapGroup);
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var widget in widgets)
            widget.Update(deltaTime);
    }

    protected override void OnClose()
    {
        foreach (var widget in widgets)
            widget.Clear();
        widgets.Clear();
    }

    async Task Place<T>(Element group) where T : UIWidget, new()
    {
        if (await UIManager.CreateWidget<T>() is not { RootElement: { } root } widget)
            return;
        group.Add(root);
        widgets.Add(widget);
    }
}
