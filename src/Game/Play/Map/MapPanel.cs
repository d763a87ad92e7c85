/*
 * Opens the large map and keeps its marks current. OnOpen takes the input, creates the cards,
 * loads the map once and then follows the map events, which rebuild the marks or the ways. In each
 * update SpreadMarks sets a shift for marks that would cover others, the marks are moved, and
 * SpreadNames then places or hides names by their boxes on screen. These steps share
 * legendWidgets, which RefreshAllLegends fills anew, and curScale. OnClose gives back the camera
 * and the land picture, and OnClear clears the widgets.
 */
using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>The large map. The player can move it, choose places and set a destination.</summary>
public sealed partial class MapPanel : UIPanel<MapView>
{
    /// <summary>
    /// The order matters: SpreadMarks gives out places in it, so earlier marks keep theirs and
    /// later ones move aside.
    /// </summary>
    readonly List<ILegendWidget> legendWidgets = [];
    MapNorthWidget? northWidget;
    LandLayer? land;
    /// <summary>
    /// The camera that Cover has marked as covered, or null. It is kept because Camera.Main can be
    /// another one by the next update.
    /// </summary>
    Camera? covered;

    /// <summary>Creates the widget for a mark; players have a different one. Returns null if its files haven't been loaded.</summary>
    public static ILegendWidget? CreateLegendWidget(MapLegendBase legendInfo) =>
        legendInfo.sourceType is MapLegendType.Ped or MapLegendType.WantedPlayer
        ? UIManager.CreateWidgetSync<MapPlayerLegendWidget>()
        : UIManager.CreateWidgetSync<MapLegendWidget>();

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#地图", OnBackButton);
        UIManager.Open<CashPanel>().Forget();
        // CreateLegendWidget doesn't wait for files, and RefreshAllLegends leaves out marks for
        // which it returns null. So the files must be there before LoadMap.
        await Task.WhenAll(new[]
            { WidgetEnum.MapLegendWidget, WidgetEnum.MapPlayerLegendWidget, WidgetEnum.LegendListWidget }.Select(UIManager.PreloadWidget));
        wayWidget = await UIManager.CreateWidget<MapNavToModeWidget>();
        if (wayWidget?.RootElement is { } card)
            View.detailGroup.Add(card);
        storeWidget = await UIManager.CreateWidget<MapStoreDetailWidget>();
        propertyWidget = await UIManager.CreateWidget<MapPropertyStoreWidget>();
        missionWidget = await UIManager.CreateWidget<MapMissionDetailWidget>();
        playWidget = await UIManager.CreateWidget<MapPlayDetailWidget>();
        Element?[] details =
            [storeWidget?.RootElement, propertyWidget?.RootElement, missionWidget?.RootElement, playWidget?.RootElement];
        foreach (var detail in details.OfType<Element>())
            View.detailGroup.Add(detail);
        HideDetailWidget();
        northWidget = await UIManager.CreateWidget<MapNorthWidget>();
        if (northWidget?.RootElement is { } north && HasView)
        {
            (north.Style.Position, north.Style.Right, north.Style.Bottom) = (Position.Absolute, 64, 64);
            View.scopeGroup.Add(north);
        }
        TakePointers();
        // Called once by hand, since a MapLoaded raised before the next line has no listener here.
        LoadMap();
        Listen(MapEvents.MapLoaded, LoadMap);
        Listen(MapEvents.UpdateLegendsInfo, RefreshAllLegends);
        Listen(MapEvents.UpdateCustomNavPath, RefreshWays);
        Listen(MapEvents.UpdateMissionNavPath, RefreshWays);
        Listen(MapEvents.MapClickNewLegend, SelectNewLegendByClickLegend);
        Listen(MapEvents.MapSelectType, SelectNewType);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.MouseScroll, "#远近", []));
        // Waits for a frame, because the same key opens and closes the map.
        await Frame.Next();
        ListenInput(InputEventId.CommonUIOnM, OnBackButton);
    }

    protected override void OnClose()
    {
        Cover(null);
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
        MuiUtil.ClearGuideTip();
        land?.Release();
    }

    protected override void OnClear()
    {
        foreach (var legend in legendWidgets)
            legend.Clear();
        MuiUtil.ClearWidgets(typeWidgets);
        northWidget?.Clear();
        wayWidget?.Clear();
        storeWidget?.Clear();
        propertyWidget?.Clear();
        missionWidget?.Clear();
        playWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        Cover(Camera.Main);
        ReadPad(deltaTime);
        SpreadMarks();
        foreach (var legend in legendWidgets)
        {
            // The scale is negative because this map is turned by half against map positions: at a
            // scale of 2, the position (10, 5) lies at (-20, -10).
            legend.CalcMapPosAndMove(-curScale);
            legend.UpdateStatus();
            legend.RefreshVerticalDistance();
            // MapPedLegend stores the direction with 180 degrees added. The half turn makes it
            // agree with the player's own mark below, which uses the world angle as it is.
            if (legend.LegendInfo is MapPedLegend ped)
                legend.RotateDirection(ped.rotation + HalfTurn);
            else if (legend.LegendInfo!.sourceType == MapLegendType.Player && PlayerManager.PlayerTransform is { } player)
                legend.RootElement!.Style.Rotate = player.WorldAngles.Y;
        }
        SpreadNames();
    }

    /// <summary>Stops drawing the scene while the map covers it.</summary>
    void Cover(Camera? camera)
    {
        // Runs in each update, but goes on only when the main camera has changed or the map
        // closes.
        if (covered == camera)
            return;
        // The old camera is released before the new one is covered, or it would stay dark after a
        // change of camera. It may have been destroyed meanwhile.
        covered.Alive()?.IsCovered = false;
        covered = camera;
        covered?.IsCovered = true;
    }

    static void OnBackButton() => UIManager.Close(PanelEnum.Map).Forget();

    void LoadMap()
    {
        View.mapImage.Style.BackgroundImage = MapManager.MapSprite is { } picture ? new TexturePicture(picture) : null;
        View.mapImage.Style.Width = MapManager.MapWidth;
        View.mapImage.Style.Height = MapManager.MapHeight;
        // Runs up to its first await before it returns, so reach already has the size of the new
        // map when Look is called below.
        LoadLand().Forget();
        RefreshAllLegends();
        RefreshWays();
        if (PlayerManager.PlayerTransform is { } player)
            Look(PlaceOf(player.Position), curScale);
    }

    /// <summary>Loads the picture of the land around the scene and puts it below the scene's own picture.</summary>
    async Task LoadLand()
    {
        land?.Release();
        land = new LandLayer(View.landImage);
        // Half the size of the scene's picture, which stays in force if there is no land picture.
        reach = new Vector2(MapManager.MapWidth, MapManager.MapHeight) / 2;
        await land.Load(MapManager.LandAddress);
        if (land.Size == default)
            return;
        reach = land.Size / 2;
        // Both pictures share their middle. With a map 1000 wide and land 3000 wide, the left edge
        // is 500 - 1500 = -1000.
        var corner = new Vector2(MapManager.MapWidth, MapManager.MapHeight) / 2 - reach;
        (View.landImage.Style.Left, View.landImage.Style.Top) = (corner.X, corner.Y);
        (View.landImage.Style.Width, View.landImage.Style.Height) = (land.Size.X, land.Size.Y);
        FindLimits();
    }

    /// <summary>Creates the widgets of all marks. Later marks are below earlier ones.</summary>
    void RefreshAllLegends()
    {
        foreach (var legend in legendWidgets)
            legend.Clear();
        legendWidgets.Clear();
        View.legendGroup.Clear();
        foreach (var legends in MapManager.LegendControl.AllLegendDicts.Values)
            foreach (var info in legends.Values)
            {
                // IsOnMaps is tested first, so that no widget is created for a mark that isn't
                // shown.
                if (!info.IsOnMaps || CreateLegendWidget(info) is not { RootElement: { } root } widget)
                    continue;
                legendWidgets.Add(widget);
                View.legendGroup.Insert(0, root);
                widget.ToggleMiniMapStyle(false);
                widget.SetLegendInfo(info);
                widget.CalcMapPosAndMove(-curScale);
            }
        RefreshTypeList();
    }

    static Vector2 PlaceOf(Vector3 world)
    {
        var place = MapManager.GetMapPos(world);
        return new Vector2(place.X, place.Y);
    }
}
