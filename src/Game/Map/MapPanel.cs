/*
 * Opens and closes the large map and keeps its legends in step with MapManager. OnOpen preloads
 * the widgets, takes the pointers, loads the map and then listens for events; OnClose stops
 * listening, and OnClear releases the widgets. LoadMap sets the picture and calls
 * RefreshAllLegends, which throws the legends away, makes them anew and ends with the rows by
 * kind. Each frame OnUpdate moves and turns the legends, using the _curScale that Look keeps
 * within its limits.
 */
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The map over the whole screen: one looks around on it, chooses places, and lets the small map lead there.
[StandIn("what shops, homes, games and missions tell of themselves")]
public sealed partial class MapPanel : UIPanel
{
    /// <summary>
    /// The same widgets stand in _typeDict, so whenever this list is made anew RefreshTypeList has
    /// to follow.
    /// </summary>
    readonly List<ILegendWidget> _legendWidgets = [];

    public override PanelEnum Name => PanelEnum.Map;

    public override Type ViewType => typeof(MapView);

    MapView View => (MapView)_baseView!;

    /// People have names and look somewhere; all else is a sign. Null when its files were not loaded before.
    public static ILegendWidget? CreateLegendWidget(MapLegendBase legendInfo) => legendInfo.sourceType is MapLegendType.Ped or MapLegendType.WantedPlayer
        ? UIManager.CreateWidgetSync<MapPlayerLegendWidget>()
        : UIManager.CreateWidgetSync<MapLegendWidget>();

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        MuiUtil.ShowBackButton("#地图", OnBackButton);
        // Legends and rows are created synchronously later on, which works only with their files
        // loaded; so this is awaited before LoadMap.
        await Task.WhenAll(new[] { WidgetEnum.MapLegendWidget, WidgetEnum.MapPlayerLegendWidget, WidgetEnum.LegendListWidget }.Select(UIManager.PreloadWidget));
        _wayWidget = await UIManager.CreateWidget<MapNavToModeWidget>();
        if (_wayWidget?.RootElement is { } card)
            View.detailGroup.Add(card);
        HideDetailWidget();
        TakePointers();
        // Called by hand once, because the MapLoaded event subscribed to below tells only of later
        // loads.
        LoadMap();
        EventManager.Subscribe(EventId.MapLoaded, LoadMap);
        EventManager.Subscribe(EventId.UpdateLegendsInfo, RefreshAllLegends);
        EventManager.Subscribe(EventId.UpdateCustomNavPath, RefreshWays);
        EventManager.Subscribe(EventId.UpdateMissionNavPath, RefreshWays);
        EventManager.Subscribe<ILegendWidget>(EventId.MapClickNewLegend, SelectNewLegendByClickLegend);
        EventManager.Subscribe<int, int, bool>(EventId.MapSelectType, SelectNewType);
        // The key that opens it would close it at once.
        await Frame.Next();
        InputManager.InputEvent.Subscribe(InputEventId.CommonUIOnM, OnBackButton);
    }

    /// <summary>
    /// Mirrors OnOpen: what is subscribed, entered or shown there is undone here. A new
    /// subscription needs its counterpart, or the event would go on calling a closed panel.
    /// </summary>
    protected override void OnClose()
    {
        InputManager.InputEvent.Unsubscribe(InputEventId.CommonUIOnM, OnBackButton);
        EventManager.Unsubscribe(EventId.MapLoaded, LoadMap);
        EventManager.Unsubscribe(EventId.UpdateLegendsInfo, RefreshAllLegends);
        EventManager.Unsubscribe(EventId.UpdateCustomNavPath, RefreshWays);
        EventManager.Unsubscribe(EventId.UpdateMissionNavPath, RefreshWays);
        EventManager.Unsubscribe<ILegendWidget>(EventId.MapClickNewLegend, SelectNewLegendByClickLegend);
        EventManager.Unsubscribe<int, int, bool>(EventId.MapSelectType, SelectNewType);
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        MuiUtil.HideBackButton();
    }

    protected override void OnClear()
    {
        foreach (var legend in _legendWidgets)
            legend.Clear();
        MuiUtil.ClearWidgets(_typeWidgets);
        _wayWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var legend in _legendWidgets)
        {
            // Look shifts the legend layer but does not scale it, so signs keep their size and the
            // scale goes into their positions. It is negative because the map is turned by half:
            // with the centre at (100, 40) and a scale of 1.5 the layer is shifted by (150, 60),
            // which a position of (-150, -60) cancels, leaving that place in the middle.
            legend.CalcMapPosAndMove(-_curScale);
            legend.UpdateStatus();
            legend.RefreshVerticalDistance();
            // The ped's rotation already holds a half turn for the unturned picture; the second
            // one is for this map. A yaw of 30 is kept as 210 and becomes 390, the same as 30,
            // which is why the player's own sign below takes his yaw as it is.
            if (legend.LegendInfo is MapPedLegend ped)
                legend.RotateDirection(ped.rotation + HalfTurn);
            else if (legend.LegendInfo!.sourceType == MapLegendType.Player && PlayerManager.PlayerTransform is { } player)
                legend.RootElement!.Style.Rotate = player.WorldAngles.Y;
        }
    }

    static void OnBackButton() => UIManager.Close(PanelEnum.Map).Forget();

    void LoadMap()
    {
        View.mapImage.Style.BackgroundImage = MapManager.MapSprite is { } picture ? new TexturePicture(picture) : null;
        (View.mapImage.Style.Width, View.mapImage.Style.Height) = (MapManager.MapWidth, MapManager.MapHeight);
        RefreshAllLegends();
        RefreshWays();
        // Without a player the view stays where it was.
        if (PlayerManager.PlayerTransform is { } player)
            Look(PlaceOf(player.Position), _curScale);
    }

    /// Later ones lie below.
    void RefreshAllLegends()
    {
        foreach (var legend in _legendWidgets)
            legend.Clear();
        _legendWidgets.Clear();
        View.legendGroup.Clear();
        foreach (var legends in MapManager.LegendControl.AllLegendDicts.Values)
            foreach (var info in legends.Values)
            {
                // Only a displayType of 1 or 3 is shown. A missing info or icon row fails the
                // pattern too, and so does a widget that could not be created.
                if (info is not { iconCfg.displayType: 1 or 3 } || CreateLegendWidget(info) is not { RootElement: { } root } widget)
                    continue;
                _legendWidgets.Add(widget);
                View.legendGroup.Insert(0, root);
                widget.ToggleMiniMapStyle(false);
                widget.SetLegendInfo(info);
                widget.CalcMapPosAndMove(-_curScale);
            }
        // Comes last, as the groups are built from the new widgets; the old ones in them have been
        // cleared.
        RefreshTypeList();
    }

    static Vector2 PlaceOf(Vector3 world)
    {
        var place = MapManager.GetMapPos(world);
        return new Vector2(place.X, place.Y);
    }
}
