using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Shows the name above another player. Unused widgets are kept for the next player.</summary>
public sealed class HudRoleNameWidget : UIWidget<HudRoleNameWidgetView>
{
    static readonly Color wanted = ColorEx.FromByteValues(255, 178, 168), passive = ColorEx.FromByteValues(160, 160, 160),
        usual = Color.White;

    const float LineHeight = 32, RiseSpeed = 12;

    /// <summary>
    /// Distance in canvas pixels by which the name should be above <see cref="Place"/>, so that it doesn't cover other names.
    /// </summary>
    float rise;

    /// <summary>
    /// Distance in canvas pixels by which the name is above <see cref="Place"/> now. It gradually approaches <see cref="rise"/>.
    /// </summary>
    float risen;

    /// <summary>Value of the player's loot that is shown; below 0 if none is.</summary>
    long loot = -1;

    /// <summary>Entity id of the player; 0 while the widget is unused.</summary>
    public ulong EntityId { get; private set; }

    /// <summary>Position above the player's head, in canvas pixels. The name is drawn here unless other names are in the way.</summary>
    public Vector2 Place { get; set; }

    /// <summary>Height in metres of the name above the player's feet.</summary>
    public float Height { get; set; }

    public void Show(ulong entityId, string name, Vector2 place, float height)
    {
        EntityId = entityId;
        View.nameLabelPro.Written = name;
        RootElement!.IsShown = true;
        Place = place;
        Height = height;
        risen = 0;
    }

    public void Hide()
    {
        EntityId = 0;
        RootElement!.IsShown = false;
    }

    /// <summary>
    /// Moves the name up until it no longer covers the first <paramref name="standing"/> names of the list, which are placed already.
    /// </summary>
    public void StandAbove(List<HudRoleNameWidget> names, int standing, float deltaTime)
    {
        rise = 0;
        for (var i = 0; i < standing; i++)
            if (names[i].Covers(this))
            {
                rise = Place.Y - names[i].Place.Y + names[i].rise + LineHeight;
                i = -1;
            }
        risen += (rise - risen) * Smooth.Share(RiseSpeed, deltaTime);
        RootElement!.Style.Translate = new Length2(Place.X, Place.Y - risen);
    }

    public bool Contains(Vector2 place) => EntityId != 0 && MuiUtil.ContainsPoint(View.nameLabelPro, place);

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.Style.Position = Position.Absolute;
        View.speakingImage.IsShown = View.currencyLabelPro.IsShown = false;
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
            View.speakingImage.IsShown = VoiceChatManager.LevelOf(player.BaseInfo?.Id ?? 0) > 0;
        if (player?.WantedStatusData is { } status)
            View.nameLabelPro.SetTextColor(TouchGoldManager.IsInRun ? usual : status.PassiveMode ? passive
                : status.WantedStatusLevel > 0 ? wanted : usual);
        ShowLoot(player?.BaseInfo?.RoleId ?? 0);
        var isMate = TeamManager.IsInMyTeam(player?.BaseInfo?.Id ?? 0);
        View.IconElement.IsShown = isMate;
        if (isMate)
            View.IconElement.Style.BackgroundColor = TeamManager.ColorOf(player!.BaseInfo!.Id);
    }

    /// <summary>Shows the value of the player's loot during a loot run.</summary>
    void ShowLoot(ulong role)
    {
        var value = -1L;
        if (TouchGoldManager.IsInstanced)
            foreach (var runner in TouchGoldManager.CurData.PlayerList)
                if (runner.RoleId == role)
                    value = runner.NowValue;
        if (value == loot)
            return;
        loot = value;
        View.currencyLabelPro.IsShown = value >= 0;
        View.currencyLabelPro.value = MuiUtil.GetMoneyIntString(value);
    }

    bool Covers(HudRoleNameWidget other) => EntityId != 0
        && Math.Abs(Place.Y - rise - other.Place.Y + other.rise) < LineHeight - 1
        && Math.Abs(Place.X - other.Place.X) < (View.nameLabelPro.Box.Width + other.View.nameLabelPro.Box.Width) / 2;
}
