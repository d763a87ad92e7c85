/*
 * Draws a round map with the player in the middle, turned so that the camera's direction points
 * up. OnCreate builds the fixed signs, loads the map if it is ready, then subscribes and fills in
 * the legends. While the map is loaded and its parent is shown, OnUpdate calls UpdateMiniMap,
 * which gives the map, line and legend layers the same shift and turn and then places legends,
 * goal and north mark. Places are in pixels, map units times _curScale, and are measured against
 * _legendMaskRadius. RefreshAllLegends matches the widgets with MapManager's legends.
 */
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The map around the player, the way he looks up. What is meant to stay in sight rides on the rim.
[StandIn("vehicles, and world missions")]
public sealed partial class MiniMapWidget : UIWidget
{
    /// What waits on the rim is a little smaller, so that more of it finds room.
    const float FarSize = 0.7f;

    /// <summary>
    /// OnCreate makes an inner dictionary for each value of the enum, so RefreshAllLegends may
    /// index by type without asking.
    /// </summary>
    readonly Dictionary<MapLegendType, Dictionary<ulong, ILegendWidget>> _legendWidgets = [];
    readonly List<ulong> _tempList = [];
    readonly NavigationLines _lines = new();

    float _curScale = MapManager.MiniMapScale;
    /// <summary>
    /// Half the width of the mask in pixels: both the middle of the disc and the distance to its
    /// rim. It is 0 until the first geometry event.
    /// </summary>
    float _legendMaskRadius;
    bool _isMapLoaded;
    Element? _playerSpot;
    MiniMapNorthWidget? _northWidget;
    MiniMapLegendWidget? _wayPointWidget;

    public override WidgetEnum Name => WidgetEnum.MiniMapWidget;

    public override Type ViewType => typeof(MiniMapWidgetView);

    MiniMapWidgetView View => (MiniMapWidgetView)_baseView!;

    public void ShowPlayMotion() => TryPlay("ShowMiniMap");

    /// <summary>
    /// The scale is set first, since the sizes of the layers, the rooms and all places are worked
    /// out from it.
    /// </summary>
    public void ChangeMapScale(float scale)
    {
        _curScale = scale;
        SetMiniMapCanvasSize();
        UpdateMiniMap();
    }

    protected override async Task OnCreate()
    {
        foreach (var type in Enum.GetValues<MapLegendType>())
            _legendWidgets[type] = [];
        View.redGroup.Style.Display = View.blueGroup.Style.Display = Display.None;
        View.drawGroup.Add(_lines);
        View.miniMapWidget.On<GeometryChangedEvent>(OnGeometryChanged);
        // Add creates legends synchronously, so their files have to be there before
        // RefreshAllLegends runs.
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.MapLegendWidget), UIManager.PreloadWidget(WidgetEnum.MapPlayerLegendWidget));
        _playerSpot = (await UIManager.CreateWidget<MiniPlayerSpotWidget>())?.RootElement;
        if (_playerSpot != null)
            View.playerGroup.Add(_playerSpot);
        _northWidget = await UIManager.CreateWidget<MiniMapNorthWidget>();
        if (_northWidget?.RootElement is { } north)
            View.miniMapWidget.Add(north);
        _wayPointWidget = await UIManager.CreateWidget<MiniMapLegendWidget>();
        if (_wayPointWidget?.RootElement is { } goal)
            View.legendGroup.Add(goal);
        _wayPointWidget?.SetNavigationStyle();
        // A map that was loaded earlier raises no event for this widget, so the flag is asked;
        // otherwise MapLoaded, subscribed to just below, brings it.
        if (MapManager.MapLoaded)
            LoadMiniMap();
        BindDataAndLogic();
        RefreshAllLegends();
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Its group is hidden while the team is shown in its place.
        if (_isMapLoaded && RootElement!.Parent?.Style.Display != Display.None)
            UpdateMiniMap();
    }

    protected override void OnClear()
    {
        // Goes first, so that no event fills the dictionaries again once they are emptied.
        UnbindDataAndLogic();
        foreach (var widgets in _legendWidgets.Values)
        {
            foreach (var widget in widgets.Values)
                widget.Clear();
            widgets.Clear();
        }
        _northWidget?.Clear();
        _wayPointWidget?.Clear();
    }

    void BindDataAndLogic()
    {
        EventManager.Subscribe(EventId.MapLoaded, LoadMiniMap);
        EventManager.Subscribe(EventId.UpdateCustomNavPath, RefreshLines);
        EventManager.Subscribe(EventId.UpdateMissionNavPath, RefreshLines);
        EventManager.Subscribe(EventId.UpdateLegendsInfo, RefreshAllLegends);
        EventManager.Subscribe<float>(EventId.ChangeMiniMapScale, ChangeMapScale);
        EventManager.Subscribe(EventId.EnterIndoorArea, EnterIndoorArea);
        EventManager.Subscribe(EventId.ExitIndoorArea, ExitIndoorArea);
    }

    /// <summary>
    /// Has to name the same handlers as BindDataAndLogic, one for one.
    /// </summary>
    void UnbindDataAndLogic()
    {
        EventManager.Unsubscribe(EventId.MapLoaded, LoadMiniMap);
        EventManager.Unsubscribe(EventId.UpdateCustomNavPath, RefreshLines);
        EventManager.Unsubscribe(EventId.UpdateMissionNavPath, RefreshLines);
        EventManager.Unsubscribe(EventId.UpdateLegendsInfo, RefreshAllLegends);
        EventManager.Unsubscribe<float>(EventId.ChangeMiniMapScale, ChangeMapScale);
        EventManager.Unsubscribe(EventId.EnterIndoorArea, EnterIndoorArea);
        EventManager.Unsubscribe(EventId.ExitIndoorArea, ExitIndoorArea);
    }

    void OnGeometryChanged(GeometryChangedEvent e)
    {
        _legendMaskRadius = View.mapMaskGroup.Box.Width / 2;
        RefreshLines();
    }

    void LoadMiniMap()
    {
        if (MapManager.MapSprite is { } picture)
            View.mapGroup.Style.BackgroundImage = new TexturePicture(picture);
        // Set even without a picture, so that legends and goal are placed all the same. OnUpdate
        // does nothing before this.
        _isMapLoaded = true;
        SetMiniMapCanvasSize();
        // An id of 0 or more means that the player is inside already, so rooms and indoor scale
        // are set at once; this runs SetMiniMapCanvasSize again at the new scale.
        if (MapManager.CurIndoorAreaId >= 0)
            EnterIndoorArea();
    }

    /// <summary>
    /// The layers grow in size instead of being scaled, so signs do not grow with them. A map 2000
    /// units wide is 6000 pixels wide at a scale of 3.
    /// </summary>
    void SetMiniMapCanvasSize()
    {
        foreach (var layer in new[] { View.mapGroup, View.drawGroup, View.legendGroup })
            (layer.Style.Width, layer.Style.Height) = (MapManager.MapWidth * _curScale, MapManager.MapHeight * _curScale);
        RefreshIndoorAreaMapSize();
        RefreshLines();
    }

    void RefreshLines()
    {
        if (PlayerManager.PlayerTransform is { } player)
            _lines.Refresh(OnMap(player.Position), _legendMaskRadius, _curScale);
    }

    void UpdateMiniMap()
    {
        // Without a player or a camera the layers stay as they were last placed.
        if (PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
            return;
        var place = OnMap(player.Position);
        // Looking along +X gives Atan2(-1, 0), or -90: to the left on the picture. The layers then
        // turn by 90 clockwise, which brings the left side up.
        var heading = HeadingOf(eye.Transform.Forward);
        Place(View.mapGroup, place, -heading);
        Place(View.drawGroup, place, -heading);
        Place(View.legendGroup, place, -heading);
        foreach (var widgets in _legendWidgets.Values)
            foreach (var legend in widgets.Values)
            {
                ShowEdgeLegend(legend, place, -heading);
                // Signs stand upright, however the map turns.
                legend.RootElement!.Style.Rotate = heading;
            }
        ShowGoal(place, heading);
        // The spot's group does not turn with the map, so the heading is taken off here. A yaw of
        // 90 is 270 on the picture; with a heading of -90 that makes 360, and the spot points
        // straight up.
        if (_playerSpot != null)
            _playerSpot.Style.Rotate = player.WorldAngles.Y + 180 - heading;
        // North lies at the lower edge of the picture, at 180 degrees; less the heading, this is
        // where it stands on the turned disc.
        UpdateNorthWidgetPosition(180 - heading);
    }

    /// <summary>
    /// Pixels on the unturned layers: a place at (120, 80) is at (240, 160) with a scale of 2.
    /// </summary>
    Vector2 OnMap(Vector3 world)
    {
        var place = MapManager.GetMapPos(world);
        return new Vector2(place.X, place.Y) * _curScale;
    }

    /// Degrees clockwise from the map's upper edge.
    static float HeadingOf(Vector3 forward) => forward.X == 0 && forward.Z == 0 ? 0 : MathF.Atan2(-forward.X, -forward.Z) * Angles.ToDegrees;

    /// The player's place lies in the middle, and the layer turns around it.
    void Place(Element layer, Vector2 place, float turn)
    {
        // With a radius of 100 and the player at (300, 200) the shift is (-200, -100), which puts
        // him at (100, 100), the middle of the disc. The turn uses the same point as its origin,
        // so it does not move him.
        layer.Style.Translate = new Length2(_legendMaskRadius - place.X, _legendMaskRadius - place.Y);
        layer.Style.TransformOrigin = new Length2(place.X, place.Y);
        layer.Style.Rotate = turn;
    }

    /// <summary>
    /// Places one legend for this frame. With a radius of 100, one that is 130 pixels away is
    /// outside: it shrinks to FarSize and moves to the rim, or is hidden unless its info asks for
    /// the edge. One at exactly 100 still counts as inside.
    /// </summary>
    void ShowEdgeLegend(ILegendWidget legend, Vector2 player, float mapRotate)
    {
        if (legend.LegendInfo is not { iconCfg: not null } info)
            return;
        // Must run before MapPos is read below, or the legend would lag behind what it stands for.
        legend.UpdateMapPosition();
        legend.UpdateStatus();
        var place = legend.MapPos * _curScale;
        var isOutside = Vector2.DistanceSquared(place, player) > _legendMaskRadius * _legendMaskRadius;
        legend.RootElement!.Style.Scale = new Vector2(ILegendWidget.MiniMapSize * (isOutside ? FarSize : 1));
        legend.RootElement.Style.Visibility = isOutside && !info.IsEdgeDisplay ? Visibility.Hidden : Visibility.Visible;
        legend.SetLegendMapPosition(isOutside ? OnRim(place, player) : place);
        legend.RefreshVerticalDistance();
        if (legend is not MapPlayerLegendWidget other || info is not MapPedLegend { sourceType: MapLegendType.Ped } ped)
            return;
        other.ToggleEdgeShow(isOutside);
        // The root is turned upright by UpdateMiniMap, so the arrow has to take on the map's turn
        // by itself: a rotation of 210 with a heading of 30 gives 180, straight down.
        other.RotateDirection(ped.rotation + mapRotate);
    }

    /// <summary>
    /// Keeps the direction from the player and cuts the distance to the radius: from (300, 200)
    /// towards (300, 400) with a radius of 100 it gives (300, 300). The two places must differ, as
    /// a zero vector has no direction; callers see to it by asking only for what is farther than
    /// the radius.
    /// </summary>
    Vector2 OnRim(Vector2 place, Vector2 player) => player + Vector2.Normalize(place - player) * _legendMaskRadius;

    /// It stays in sight: what is too far away waits on the rim.
    void ShowGoal(Vector2 player, float heading)
    {
        if (_wayPointWidget?.RootElement is not { } root)
            return;
        root.Style.Display = MapManager.HasCustomDestination ? Display.Flex : Display.None;
        var place = OnMap(MapManager.CustomNavTargetPos);
        _wayPointWidget.SetLegendMapPosition(Vector2.DistanceSquared(place, player) > _legendMaskRadius * _legendMaskRadius ? OnRim(place, player) : place);
        root.Style.Rotate = heading;
    }

    /// North rides on the rim of the disc.
    void UpdateNorthWidgetPosition(float angle)
    {
        if (_northWidget?.RootElement is not { } north)
            return;
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        // The angle runs clockwise from the top: 0 gives (radius, 0), the top of the disc, and 90
        // gives (2 * radius, radius), its right side.
        north.Style.Translate = new Length2(_legendMaskRadius * (1 + sin), _legendMaskRadius * (1 - cos));
    }

    /// <summary>
    /// Keeps widgets whose info is unchanged. New ids are added first; then ids that are gone, or
    /// now have another info, lose their widget, and those still present get a new one.
    /// </summary>
    void RefreshAllLegends()
    {
        foreach (var (type, legends) in MapManager.LegendControl.AllLegendDicts)
        {
            // The spot stands for the player himself.
            if (type == MapLegendType.Player)
                continue;
            var widgets = _legendWidgets[type];
            for (var i = 0; i < legends.Count; i++)
                if (legends.GetAt(i) is var (id, info) && info is { iconCfg.displayType: 1 or 3 } && !widgets.ContainsKey(id))
                    Add(widgets, id, info);
            // Ids are collected first because the loop after this removes from and adds to the
            // dictionary that is being read here.
            _tempList.Clear();
            foreach (var (id, widget) in widgets)
                if (!legends.TryGetValue(id, out var info) || info != widget.LegendInfo)
                    _tempList.Add(id);
            foreach (var id in _tempList)
            {
                widgets.Remove(id, out var widget);
                View.legendGroup.TryRemove(widget!.RootElement!);
                widget.Clear();
                if (legends.TryGetValue(id, out var info))
                    Add(widgets, id, info);
            }
        }
        // Add puts new legends on top, so the goal has to be raised again.
        _wayPointWidget?.RootElement?.BringToFront();
    }

    void Add(Dictionary<ulong, ILegendWidget> widgets, ulong id, MapLegendBase info)
    {
        // Nothing is stored when creation fails, so the id stays unknown and the next refresh
        // tries it again.
        if (MapPanel.CreateLegendWidget(info) is not { RootElement: { } root } widget)
            return;
        widgets[id] = widget;
        View.legendGroup.Add(root);
        widget.ToggleMiniMapStyle(true);
        widget.SetLegendInfo(info);
        widget.UpdateMapPosition();
        // Where it belongs, it shows from the next frame on.
        root.Style.Visibility = Visibility.Hidden;
        // OnCreate does this for the whole widget only once, so legends that are added later need
        // it for themselves.
        MuiUtil.DisableAllPickingEvent(root, false);
    }
}
