/*
 * Keeps a widget for each legend in MapManager's HudLegendDict and lays it over the scene.
 * UpdateHudLegends adds and removes widgets to match, at opening and on each UpdateHudLegendsInfo;
 * OnUpdate moves them every frame but has their distances written only when the interval has run
 * out.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Marks over what the player should find in the world, with the way there in metres. Those out of sight wait at the edge of
/// an ellipse.
public sealed class NavHudPanel : UIPanel
{
    /// Seconds until distances are written anew.
    const float UpdateInterval = 0.5f;

    readonly Dictionary<MapLegendBase, NavHudWidget> _allWidgetDic = [];
    readonly List<MapLegendBase> _tempList = [];
    /// <summary>
    /// Seconds left until distances are due; it starts at 0, so the first frame writes them.
    /// </summary>
    float _updateTime;

    public override PanelEnum Name => PanelEnum.NavHud;

    public override Type ViewType => typeof(NavHudView);

    NavHudView View => (NavHudView)_baseView!;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // UpdateHudLegends creates widgets synchronously, so their files are loaded first.
        await UIManager.PreloadWidget(WidgetEnum.NavHudWidget);
        UpdateHudLegends();
        EventManager.Subscribe(EventId.UpdateHudLegendsInfo, UpdateHudLegends);
    }

    protected override void OnClose() => EventManager.Unsubscribe(EventId.UpdateHudLegendsInfo, UpdateHudLegends);

    protected override void OnClear()
    {
        foreach (var widget in _allWidgetDic.Values)
            widget.Clear();
        _allWidgetDic.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The timer is set back to the full interval, not added to, so after a long frame
        // distances are written once and not several times over.
        var isDue = (_updateTime -= deltaTime) <= 0;
        if (isDue)
            _updateTime = UpdateInterval;
        foreach (var (legend, widget) in _allWidgetDic)
        {
            var isInside = MuiUtil.CalccTargetPosInEllipse(legend.position, out var place, out var angle);
            widget.SetPosition(place, angle, isInside);
            if (isDue)
                widget.RefreshDistance();
        }
    }

    void UpdateHudLegends()
    {
        var legends = MapManager.LegendControl.HudLegendDict;
        // A legend whose widget could not be created stays out of the dictionary and is tried
        // again at the next event.
        foreach (var legend in legends)
            if (!_allWidgetDic.ContainsKey(legend) && UIManager.CreateWidgetSync<NavHudWidget>() is { RootElement: { } root } widget)
            {
                _allWidgetDic[legend] = widget;
                View.navHudGroup.Add(root);
                widget.SetLegendInfo(legend);
            }
        // What has to go is gathered first, so the dictionary is not changed while its keys are
        // read.
        _tempList.Clear();
        foreach (var legend in _allWidgetDic.Keys)
            if (!legends.Contains(legend))
                _tempList.Add(legend);
        foreach (var legend in _tempList)
        {
            _allWidgetDic.Remove(legend, out var widget);
            View.navHudGroup.TryRemove(widget!.RootElement!);
            widget.Clear();
        }
    }
}
