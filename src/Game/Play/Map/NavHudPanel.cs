using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>
/// Shows marks with distances above destinations in the world. Those outside the view are at the edge of an ellipse. If several overlap,
/// only one is visible. Those at the edge keep clear of the subtitle.
/// </summary>
public sealed class NavHudPanel : UIPanel<NavHudView>
{
    /// <summary>Seconds between two updates of the distances.</summary>
    const float UpdateInterval = 0.5f;

    /// <summary>Distance in canvas pixels below which two marks overlap.</summary>
    const float Apart = 44;

    readonly Dictionary<MapLegendBase, NavHudWidget> allWidgetDic = [];
    readonly List<MapLegendBase> tempList = [];
    readonly List<Vector2> seen = [];
    float updateTime;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        await UIManager.PreloadWidget(WidgetEnum.NavHudWidget);
        UpdateHudLegends();
        Listen(MapEvents.UpdateHudLegendsInfo, UpdateHudLegends);
    }

    protected override void OnClear()
    {
        foreach (var widget in allWidgetDic.Values)
            widget.Clear();
        allWidgetDic.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isDue = (updateTime -= deltaTime) <= 0;
        if (isDue)
            updateTime = UpdateInterval;
        seen.Clear();
        var words = SubtitlesPanel.Plate;
        foreach (var (legend, widget) in allWidgetDic)
        {
            var isInside = MuiUtil.CalccTargetPosInEllipse(legend.position, out var place, out var angle);
            if (!isInside)
                place = AboveWords(place, words);
            widget.SetPosition(place, angle, isInside);
            widget.RootElement!.Style.Visibility = IsFree(place) ? Visibility.Visible : Visibility.Hidden;
            if (isDue)
                widget.RefreshDistance();
        }
    }

    /// <summary>Moves a mark above the subtitle if that would cover it, its distance or its arrow.</summary>
    static Vector2 AboveWords(Vector2 place, Rect words)
    {
        const float reach = 52;
        var taken = new Rect(place.X - reach, place.Y - reach, 2 * reach, 2 * reach);
        return taken.Overlaps(words) ? place with { Y = words.Y - reach } : place;
    }

    bool IsFree(Vector2 place)
    {
        foreach (var other in seen)
            if (Vector2.DistanceSquared(other, place) < Apart * Apart)
                return false;
        seen.Add(place);
        return true;
    }

    void UpdateHudLegends()
    {
        var legends = MapManager.LegendControl.HudLegendDict;
        foreach (var legend in legends)
            if (!allWidgetDic.ContainsKey(legend) && UIManager.CreateWidgetSync<NavHudWidget>() is { RootElement: { } root } widget)
            {
                allWidgetDic[legend] = widget;
                View.navHudGroup.Add(root);
                widget.SetLegendInfo(legend);
            }
        tempList.Clear();
        foreach (var legend in allWidgetDic.Keys)
            if (!legends.Contains(legend))
                tempList.Add(legend);
        foreach (var legend in tempList)
        {
            allWidgetDic.Remove(legend, out var widget);
            View.navHudGroup.TryRemove(widget!.RootElement!);
            widget.Clear();
        }
    }
}
