using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// The sign of a place or thing on a map.
public sealed class MapLegendWidget : UIWidget<MapLegendWidgetView>, ILegendWidget
{
    const string Motion = "LoopMapLegendWidget";

    /// Metres by which a character must be above or below the player to be shown so.
    const float VerticalDistanceThreshold = 0.5f;

    /// The last one shown: 1 above, -1 below.
    int level;

    bool inMiniMap;

    public Vector2 MapPos { get; set; }

    public bool IsNav { get; set; }

    public MapLegendBase? LegendInfo { get; set; }

    public Element NameLabel => View.nameLabel;

    public float NameRise { get; set; }

    public Element Sign => View.legendImage.Parent!;

    public void SetLegendInfo(MapLegendBase legendInfo)
    {
        LegendInfo = legendInfo;
        LoadLegendResource();
        if (legendInfo.sourceType == MapLegendType.Player)
            RootElement!.BringToFront();
        if (legendInfo.iconCfg is { } icon)
            RootElement!.Name = $"Legend_cfgId_{icon.id}";
    }

    /// On the large map it can be chosen.
    public void ToggleMiniMapStyle(bool miniMap)
    {
        inMiniMap = miniMap;
        if (miniMap)
            RootElement!.Style.Scale = new Vector2(ILegendWidget.MiniMapSize);
        else
            RootElement!.On<PointerUpEvent>(OnPointerUp);
    }

    /// What he has chosen as his goal glows.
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
        if (View.deliverFoodEffectGroup.Resolved.Display == Display.Flex)
            return;
        View.deliverFoodEffectGroup.Style.Display = Display.Flex;
        TryPlay(Motion);
    }

    public void StopMotion()
    {
        if (View.deliverFoodEffectGroup.Resolved.Display == Display.None)
            return;
        View.deliverFoodEffectGroup.Style.Display = Display.None;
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
        View.deliverFoodEffectGroup.Style.Display = Display.None;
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
        View.spotNameGroup.Style.Display = string.IsNullOrEmpty(caption) || inMiniMap ? Display.None : Display.Flex;
    }
}
