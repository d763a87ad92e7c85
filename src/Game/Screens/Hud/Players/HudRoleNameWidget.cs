/*
 * Keeps a name label over one player and can be given to another afterwards. Show stores the
 * entity id and makes the root visible, UpdatePosition moves it, and Hide sets the id back to 0,
 * which marks the widget as free. Each update looks the player up by that id and colours the name
 * by his wanted status.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Extension;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The name over another player. Free ones wait for the next.
[StandIn("voices, and what somebody carries in a loot run")]
public sealed class HudRoleNameWidget : UIWidget
{
    static readonly Color wanted = ColorEx.FromByteValues(221, 65, 65), peaceful = ColorEx.FromByteValues(134, 134, 134), usual = ColorEx.FromByteValues(239, 239, 239);

    public override WidgetEnum Name => WidgetEnum.HudRoleNameWidget;

    public override Type ViewType => typeof(HudRoleNameWidgetView);

    /// 0 while it is free.
    public ulong EntityId { get; private set; }

    HudRoleNameWidgetView View => (HudRoleNameWidgetView)_baseView!;

    public void Show(ulong entityId, string name, Vector2 place)
    {
        EntityId = entityId;
        View.nameLabelPro.value = name;
        RootElement!.Style.Display = Display.Flex;
        UpdatePosition(place);
    }

    public void Hide()
    {
        EntityId = 0;
        RootElement!.Style.Display = Display.None;
    }

    /// Moved by the renderer.
    public void UpdatePosition(Vector2 place) => RootElement!.Style.Translate = new Length2(place.X, place.Y);

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.Style.Position = Position.Absolute;
        View.speakingImage.Style.Display = View.currencyLabelPro.Style.Display = Display.None;
        Hide();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (EntityId == 0)
            return;
        // A player who can't be found any more frees the widget here. Otherwise passive mode goes
        // before the wanted level: level 3 in passive mode is grey, level 3 without it red, level
        // 0 nearly white. Without status data the last colour stays.
        if (!DataManager.TryQuery(EntityId, out PlayerData? player))
            Hide();
        else if (player.WantedStatusData is { } status)
            View.nameLabelPro.SetTextColor(status.PassiveMode ? peaceful : status.WantedStatusLevel > 0 ? wanted : usual);
    }
}
