using Engine.Interface;

namespace Veyra.Play.Hud;

/// The name over another player. Free ones wait for the next.
[StandIn("what somebody carries in a loot run")]
public sealed class HudRoleNameWidget : UIWidget<HudRoleNameWidgetView>
{
    static readonly Color wanted = ColorEx.FromByteValues(221, 65, 65), peaceful = ColorEx.FromByteValues(134, 134, 134),
        usual = ColorEx.FromByteValues(239, 239, 239);

    /// 0 while it is free.
    public ulong EntityId { get; private set; }

    public void Show(ulong entityId, string name, Vector2 place)
    {
        EntityId = entityId;
        View.nameLabelPro.Written = name;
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
        if (!DataManager.TryQuery(EntityId, out PlayerData? player))
            Hide();
        else
            View.speakingImage.Style.Display = VoiceChatManager.LevelOf(player.BaseInfo?.Id ?? 0) > 0 ? Display.Flex : Display.None;
        if (player?.WantedStatusData is { } status)
            View.nameLabelPro.SetTextColor(status.PassiveMode ? peaceful : status.WantedStatusLevel > 0 ? wanted
                : TeamManager.IsInMyTeam(player.BaseInfo?.Id ?? 0) ? TeamManager.ColorOf(player.BaseInfo!.Id) : usual);
    }
}
