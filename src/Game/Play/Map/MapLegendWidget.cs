using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>Shows the icon of a place or an object on a map.</summary>
public sealed class MapLegendWidget : UIWidget<MapLegendWidgetView>, ILegendWidget
{
    const string Motion = "LoopMapLegendWidget";

    /// <summary>Difference in height, in metres, from which a character is shown as above or below the player.</summary>
    const float VerticalDistanceThreshold = 0.5f;

    /// <summary>The height that is shown: 1 for above the player, -1 for below, 0 for the same height.</summary>
    int level;

    bool inMiniMap;

    public Vector2 MapPos { get; set; }

    public bool IsNav { get; set; }

    public MapLegendBase? LegendInfo { get; set; }

    public Element NameLabel => View.nameLabel;

    public float NameRise { get; set; }

    public Vector2 Aside { get; set; }

    public Element Sign => View.legendImage.Parent!;

    public void SetLegendInfo(MapLegendBase legendInfo)
    {
        LegendInfo = legendInfo;
        LoadLegendResource();
        if (legendInfo.sourceType == MapLegendType.Player)
            RootElement!.BringToFront();
        // The player's own mark mustn't take the clicks on the place where the player stands.
        Sign.Picking = legendInfo.sourceType == MapLegendType.Player ? Picking.Ignore : Picking.Position;
        if (legendInfo.iconCfg is { } icon)
            RootElement!.Name = $"Legend_cfgId_{icon.id}";
    }

    /// <summary>Prepares the widget for the minimap or the large map. Only on the latter can it be clicked.</summary>
    public void ToggleMiniMapStyle(bool miniMap)
    {
        inMiniMap = miniMap;
        if (miniMap)
            RootElement!.Style.Scale = new Vector2(ILegendWidget.MiniMapSize);
        else
            RootElement!.On<PointerUpEvent>(OnPointerUp);
    }

    /// <summary>Updates the state. The player's destination glows; places that can't be used are grey.</summary>
    public void UpdateStatus()
    {
        View.mapLegendWidget.SetClass("closed", LegendInfo?.closedReason is { Length: > 0 });
        if (MapManager.HasCustomDestination && LegendInfo?.position == MapManager.CustomNavTargetPos)
            PlayMotion();
        else
            StopMotion();
    }

    public void PlayMotion()
    {
        if (View.deliverFoodEffectGroup.IsShown)
            return;
        View.deliverFoodEffectGroup.IsShown = true;
        TryPlay(Motion);
    }

    public void StopMotion()
    {
        if (!View.deliverFoodEffectGroup.IsShown)
            return;
        View.deliverFoodEffectGroup.IsShown = false;
        TryStop(Motion);
    }

    public void RefreshVerticalDistance()
    {
        if (LegendInfo is not MapNpcLegend npc)
            return;
        var level = npc.verticalDistance > VerticalDistanceThreshold ? 1 : npc.verticalDistance < -VerticalDistanceThreshold ? -1 : 0;
        if (level == this.level)
            return;
        this.level = level;
        View.legendImage.Style.BackgroundImage = new SignPicture(level switch { 1 => "up", -1 => "down", _ => "close" });
    }

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        RootElement.Style.TransformOrigin = new Length2(0, 0);
        View.deliverFoodEffectGroup.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        LegendInfo = null;
        if (!inMiniMap)
            RootElement!.Off<PointerUpEvent>(OnPointerUp);
    }

    void OnPointerUp(PointerUpEvent e)
    {
        EventManager.SendEvent(MapEvents.MapClickNewLegend, this);
        AudioManager.PlayClickButtonSound();
    }

    void LoadLegendResource()
    {
        if (LegendInfo!.iconCfg is not { } icon)
        {
            MLog.Error?.Log(LogModule.Map + " MapLegendWidget.LoadLegendResource Load legend config failed. Id: " + LegendInfo.id
                + ", Type: " + LegendInfo.sourceType);
            return;
        }
        View.mapLegendWidget.SetClass("area", LegendInfo.IsArea);
        if (LegendInfo.IsArea)
        {
            View.nameLabel.text = LegendInfo.name;
            return;
        }
        if (ConfigLoader.LegendCfgMap.TryGetValue(icon.legendCfg, out var picture))
            MuiUtil.ShowPicture(View.legendImage, picture.icon).Forget();
        else
            MLog.Error?.Log(LogModule.Map + " MapLegendWidget.LoadLegendResource Load legend config failed. Id: " + LegendInfo.id
                + ", cfg: " + icon.legendCfg);
        View.legendImage.Parent!.SetClass($"kind{icon.legendType}", true);
        var caption = LegendInfo.name == "" ? icon.text : LegendInfo.name;
        View.nameLabel.text = caption ?? "";
        View.spotNameGroup.IsShown = !string.IsNullOrEmpty(caption) && !inMiniMap;
    }
}
