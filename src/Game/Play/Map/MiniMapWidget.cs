/*
 * Keeps the player in the centre of a round map that turns against the camera. OnCreate builds the
 * fixed parts, then catches up with the map and marks that came before it listened.
 * RefreshAllLegends matches the widgets to the marks on events, while UpdateMiniMap moves the
 * layers and marks in each update. Positions are map units times curScale, in pixels of the
 * unturned layers, and legendMaskRadius decides what is too far away. A change of scale must
 * therefore resize the layers, the rooms and the lines together, as SetMiniMapCanvasSize does.
 */
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>
/// Minimap around the player, with the camera's direction at the top. Important marks stay at its edge when they are too far away.
/// </summary>
public sealed partial class MiniMapWidget : UIWidget<MiniMapWidgetView>
{
    /// <summary>Scale of marks at the edge. They are smaller, so that more of them fit.</summary>
    const float FarSize = 0.7f;

    /// <summary>
    /// By type, then by the id of the mark. OnCreate adds an entry for each type, so that lookups
    /// by type need no check.
    /// </summary>
    readonly Dictionary<MapLegendType, Dictionary<ulong, ILegendWidget>> legendWidgets = [];
    readonly List<ulong> tempList = [];

    /// <summary>The nearest place of each kind with its distance, by the id of its icon.</summary>
    readonly Dictionary<int, (MapLegendBase Info, float Distance)> nearest = [];

    readonly NavigationLines lines = new();

    float curScale = MapManager.MiniMapScale;
    /// <summary>
    /// Half the width of the mask in pixels, and zero until its first layout.
    /// </summary>
    float legendMaskRadius;
    bool isMapLoaded;
    Element? playerSpot;
    MiniMapNorthWidget? northWidget;
    MiniMapLegendWidget? wayPointWidget;

    public void ShowPlayMotion() => TryPlay("ShowMiniMap");

    /// <summary>
    /// Also updates at once, so that the marks don't stay at their old scale until the next frame.
    /// </summary>
    public void ChangeMapScale(float scale)
    {
        curScale = scale;
        SetMiniMapCanvasSize();
        UpdateMiniMap();
    }

    protected override async Task OnCreate()
    {
        foreach (var type in Enum.GetValues<MapLegendType>())
            legendWidgets[type] = [];
        View.redGroup.IsShown = View.blueGroup.IsShown = false;
        View.drawGroup.Add(lines);
        landImage.Style.Position = Position.Absolute;
        View.mapMaskGroup.Insert(0, landImage);
        View.miniMapWidget.On<GeometryChangedEvent>(OnGeometryChanged);
        // Add creates widgets without waiting and skips a mark whose widget has no files yet, so
        // these come before RefreshAllLegends.
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.MapLegendWidget), UIManager.PreloadWidget(WidgetEnum.MapPlayerLegendWidget));
        playerSpot = (await UIManager.CreateWidget<MiniPlayerSpotWidget>())?.RootElement;
        if (playerSpot != null)
            View.playerGroup.Add(playerSpot);
        northWidget = await UIManager.CreateWidget<MiniMapNorthWidget>();
        if (northWidget?.RootElement is { } north)
            View.miniMapWidget.Add(north);
        wayPointWidget = await UIManager.CreateWidget<MiniMapLegendWidget>();
        if (wayPointWidget?.RootElement is { } goal)
            View.legendGroup.Add(goal);
        wayPointWidget?.SetNavigationStyle();
        // MapLoaded is only listened to from BindDataAndLogic on, so a map that was loaded earlier
        // is taken over here. The marks are read once below for the same reason.
        if (MapManager.MapLoaded)
            LoadMiniMap();
        BindDataAndLogic();
        RefreshAllLegends();
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The minimap is hidden while the HUD shows the team instead.
        if (isMapLoaded && RootElement!.Parent is not { IsShown: false })
            UpdateMiniMap();
    }

    protected override void OnClear()
    {
        land.Release();
        foreach (var widgets in legendWidgets.Values)
        {
            foreach (var widget in widgets.Values)
                widget.Clear();
            widgets.Clear();
        }
        northWidget?.Clear();
        wayPointWidget?.Clear();
    }

    void BindDataAndLogic()
    {
        Listen(MapEvents.MapLoaded, LoadMiniMap);
        Listen(MapEvents.UpdateCustomNavPath, RefreshLines);
        Listen(MapEvents.UpdateMissionNavPath, RefreshLines);
        Listen(MapEvents.UpdateLegendsInfo, RefreshAllLegends);
        Listen(MapEvents.ChangeMiniMapScale, ChangeMapScale);
        Listen(MapEvents.EnterIndoorArea, EnterIndoorArea);
        Listen(MapEvents.ExitIndoorArea, ExitIndoorArea);
    }

    void OnGeometryChanged(GeometryChangedEvent e)
    {
        // Lines are cut to this radius, so they are refreshed with it.
        legendMaskRadius = View.mapMaskGroup.Box.Width / 2;
        RefreshLines();
    }

    void LoadMiniMap()
    {
        if (MapManager.MapSprite is { } picture)
            View.mapGroup.Style.BackgroundImage = new TexturePicture(picture);
        isMapLoaded = true;
        // The old picture belongs to the former map. UpdateLand loads the new one when the player
        // comes near the edge.
        land.Release();
        landAddress = MapManager.LandAddress;
        SetMiniMapCanvasSize();
        // A negative id means that the player is outside. Inside, this sets the larger scale and
        // resizes the layers again.
        if (MapManager.CurIndoorAreaId >= 0)
            EnterIndoorArea();
    }

    void SetMiniMapCanvasSize()
    {
        // The layers must have the same size, because UpdateMiniMap moves and turns them by the
        // same values.
        foreach (var layer in new[] { View.mapGroup, View.drawGroup, View.legendGroup })
        {
            layer.Style.Width = MapManager.MapWidth * curScale;
            layer.Style.Height = MapManager.MapHeight * curScale;
        }
        RefreshIndoorAreaMapSize();
        RefreshLines();
    }

    void RefreshLines()
    {
        if (PlayerManager.PlayerTransform is { } player)
            lines.Refresh(OnMap(player.Position), legendMaskRadius, curScale);
    }

    void UpdateMiniMap()
    {
        // Without a player or a camera the minimap stays as it was.
        if (PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
            return;
        var place = OnMap(player.Position);
        var heading = HeadingOf(eye.Transform.Forward);
        UpdateLand(place, -heading);
        Place(View.mapGroup, place, -heading);
        Place(View.drawGroup, place, -heading);
        Place(View.legendGroup, place, -heading);
        // Must come before the loop, where StaysInSight reads the result.
        FindNearest(player.Position);
        foreach (var widgets in legendWidgets.Values)
            foreach (var legend in widgets.Values)
            {
                ShowEdgeLegend(legend, place, -heading);
                // Marks stay upright when the map turns.
                legend.RootElement!.Style.Rotate = heading;
            }
        ShowGoal(place, heading);
        // The camera's direction is at the top, so a player who faces the same way points up: with
        // a heading of 30 his world angle is 210, and 210 + 180 - 30 is a full turn.
        if (playerSpot != null)
            playerSpot.Style.Rotate = player.WorldAngles.Y + 180 - heading;
        // North is at the bottom of the unturned map. Looking north is a heading of 180, which
        // gives the angle 0, the top of the edge.
        UpdateNorthWidgetPosition(180 - heading);
    }

    Vector2 OnMap(Vector3 world)
    {
        var place = MapManager.GetMapPos(world);
        return new Vector2(place.X, place.Y) * curScale;
    }

    /// <summary>Returns the direction in degrees, clockwise from the top of the map.</summary>
    static float HeadingOf(Vector3 forward) =>
        forward.X == 0 && forward.Z == 0 ? 0 : MathF.Atan2(-forward.X, -forward.Z) * Angles.ToDegrees;

    /// <summary>Moves a layer so that the player is in the centre, and turns it around him.</summary>
    void Place(Element layer, Vector2 place, float turn)
    {
        // With a radius of 100 and the player at (300, 200), the layer moves by (-200, -100),
        // which puts him at (100, 100), the centre. He is also the origin of the turn, so he stays
        // there.
        layer.Style.Translate = new Length2(legendMaskRadius - place.X, legendMaskRadius - place.Y);
        layer.Style.TransformOrigin = new Length2(place.X, place.Y);
        layer.Style.Rotate = turn;
    }

    void FindNearest(Vector3 player)
    {
        // Only places and missions compete. Marks of other types are missing here unless they
        // share an icon, so StaysInSight goes by IsEdgeDisplay alone.
        nearest.Clear();
        FindNearest(MapLegendType.Static, player);
        FindNearest(MapLegendType.Mission, player);
    }

    void FindNearest(MapLegendType type, Vector3 player)
    {
        // Distances are squared, which keeps their order: marks at 5 and 3 compare as 25 and 9. At
        // equal distances the first one stays.
        foreach (var legend in legendWidgets[type].Values)
            if (legend.LegendInfo is { iconCfg: { legendType: > 0 } icon } info
                && Vector3.DistanceSquared(info.position, player) is var distance
                && !(nearest.TryGetValue(icon.id, out var other) && other.Distance <= distance))
                nearest[icon.id] = (info, distance);
    }

    /// <summary>
    /// Whether a mark stays at the edge when it is too far away. Of several places of the same kind only the nearest one does.
    /// </summary>
    bool StaysInSight(MapLegendBase info) =>
        info.IsEdgeDisplay && (!nearest.TryGetValue(info.iconCfg!.id, out var first) || first.Info == info);

    void ShowEdgeLegend(ILegendWidget legend, Vector2 player, float mapRotate)
    {
        // A mark without an icon isn't placed, and stays hidden as Add left it.
        if (legend.LegendInfo is not { iconCfg: not null } info)
            return;
        legend.UpdateMapPosition();
        legend.UpdateStatus();
        var place = legend.MapPos * curScale;
        var isOutside = Vector2.DistanceSquared(place, player) > legendMaskRadius * legendMaskRadius;
        legend.RootElement!.Style.Scale = new Vector2(ILegendWidget.MiniMapSize * (isOutside ? FarSize : 1));
        // This also ends the hiding that Add began.
        legend.RootElement.Style.Visibility = isOutside && !StaysInSight(info) ? Visibility.Hidden : Visibility.Visible;
        legend.SetLegendMapPosition(isOutside ? OnRim(place, player) : place);
        legend.RefreshVerticalDistance();
        // Wanted players are left out, since ToggleEdgeShow would bring back the name and
        // direction that SetLegendInfo has hidden.
        if (legend is not MapPlayerLegendWidget other || info is not MapPedLegend { sourceType: MapLegendType.Ped } ped)
            return;
        other.ToggleEdgeShow(isOutside);
        // The mark itself stays upright, so its direction has to take on the turn of the map.
        other.RotateDirection(ped.rotation + mapRotate);
    }

    /// <summary>
    /// The two places must differ, as a zero vector has no direction. Callers ensure this by asking
    /// only for places beyond the radius. With the player at (100, 100) and a radius of 50, (100,
    /// 300) becomes (100, 150).
    /// </summary>
    Vector2 OnRim(Vector2 place, Vector2 player) => player + Vector2.Normalize(place - player) * legendMaskRadius;

    /// <summary>Shows the player's destination, at the edge if it is too far away.</summary>
    void ShowGoal(Vector2 player, float heading)
    {
        if (wayPointWidget?.RootElement is not { } root)
            return;
        root.IsShown = MapManager.HasCustomDestination;
        var place = OnMap(MapManager.CustomNavTargetPos);
        // Unlike other marks, the destination stays at the edge at any distance.
        wayPointWidget.SetLegendMapPosition(Vector2.DistanceSquared(place, player) > legendMaskRadius * legendMaskRadius
            ? OnRim(place, player) : place);
        root.Style.Rotate = heading;
    }

    /// <summary>Moves the mark for north along the edge.</summary>
    void UpdateNorthWidgetPosition(float angle)
    {
        if (northWidget?.RootElement is not { } north)
            return;
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        // The angle runs clockwise from the top: 0 gives (radius, 0), and 90 gives (2 * radius,
        // radius), the right end.
        north.Style.Translate = new Length2(legendMaskRadius * (1 + sin), legendMaskRadius * (1 - cos));
    }

    void RefreshAllLegends()
    {
        // Widgets whose marks are unchanged are kept. New marks are added first, then those that
        // are gone, replaced or no longer shown are removed.
        foreach (var (type, legends) in MapManager.LegendControl.AllLegendDicts)
        {
            // The player has a widget of his own in the centre.
            if (type == MapLegendType.Player)
                continue;
            var widgets = legendWidgets[type];
            for (var i = 0; i < legends.Count; i++)
                if (legends.GetAt(i) is var (id, info) && info is { IsOnMaps: true, IsArea: false }
                    && !widgets.ContainsKey(id))
                    Add(widgets, id, info);
            tempList.Clear();
            foreach (var (id, widget) in widgets)
                if (!legends.TryGetValue(id, out var info) || info != widget.LegendInfo || !info.IsOnMaps)
                    tempList.Add(id);
            // The ids were collected beforehand, because Add puts entries into the dictionary,
            // which must not happen while it is enumerated. A replaced mark gets a new widget
            // here.
            foreach (var id in tempList)
            {
                widgets.Remove(id, out var widget);
                View.legendGroup.TryRemove(widget!.RootElement!);
                widget.Clear();
                if (legends.TryGetValue(id, out var info) && info.IsOnMaps)
                    Add(widgets, id, info);
            }
        }
        // Widgets added above lie over the destination, so it is raised again.
        wayPointWidget?.RootElement?.BringToFront();
    }

    void Add(Dictionary<ulong, ILegendWidget> widgets, ulong id, MapLegendBase info)
    {
        // The id isn't stored in this case, so the next refresh tries again.
        if (MapPanel.CreateLegendWidget(info) is not { RootElement: { } root } widget)
            return;
        widgets[id] = widget;
        View.legendGroup.Add(root);
        widget.ToggleMiniMapStyle(true);
        widget.SetLegendInfo(info);
        widget.UpdateMapPosition();
        // The widget gets its position in the next frame, and is hidden until then.
        root.Style.Visibility = Visibility.Hidden;
        MuiUtil.DisableAllPickingEvent(root, false);
    }
}
