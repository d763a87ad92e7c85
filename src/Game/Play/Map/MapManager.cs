using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Holds the map of the present scene: its picture, the marks on it and the player's destination.</summary>
public sealed partial class MapManager : BaseManager<MapManager>
{
    readonly WorldMarkerControl markerControl = new();
    readonly MapLegendControl legendControl = new();
    readonly HashSet<ulong> goals = [];
    MapUI? map;
    StreetNet? streets;

    /// <summary>Scale of the minimap, which missions can change.</summary>
    public static float MiniMapScale { get; set; } = 1;

    /// <summary>Id of the scene in the tables; 0 before the first scene.</summary>
    public static int SceneCfgId { get; private set; }

    /// <summary>Whether the picture of the map is loaded.</summary>
    public static bool MapLoaded { get; private set; }

    public static Texture? MapSprite { get; private set; }

    /// <summary>Address of the picture of the land around the scene; null if there is none.</summary>
    public static string? LandAddress =>
        p_instance!.map is { } map && Path.ChangeExtension(map.icon, null) + "_Land.asset" is var address
        && LoaderManager.ContainsKey(address) ? address : null;

    public static float MapWidth => p_instance!.map?.width ?? 0;

    public static float MapHeight => p_instance!.map?.height ?? 0;

    /// <summary>Number of metres in a map unit.</summary>
    public static float MapScale => p_instance!.map?.scale ?? 1;

    public static MapLegendControl LegendControl => p_instance!.legendControl;

    public static WorldMarkerControl MarkerControl => p_instance!.markerControl;

    public static void ReloadMap(int sceneCfgId)
    {
        if (p_instance == null)
            return;
        SceneCfgId = sceneCfgId;
        MapLoaded = false;
        p_instance.LoadMap();
        LegendControl.ReloadLegends();
    }

    /// <summary>Converts a position in the world to the map. The map's X axis runs against that of the world.</summary>
    public static Vector3 GetMapPos(Vector3 worldPos) =>
        p_instance!.map is { } map ? new Vector3((map.worldPos.X - worldPos.X) / map.scale, (worldPos.Z - map.worldPos.Z) / map.scale, 0)
        : default;

    public static Vector3 GetWorldPos(Vector3 mapPos) =>
        p_instance!.map is { } map ? new Vector3(map.worldPos.X - mapPos.X * map.scale, 0, map.worldPos.Z + mapPos.Y * map.scale) : default;

    public static float GetMapWidth(float WorldWidth) => WorldWidth / MapScale;

    public static float GetMapHeight(float WorldHeight) => WorldHeight / MapScale;

    /// <summary>Whether the player's mission marks this entity. Its offers then come before all others.</summary>
    public static bool IsGoal(ulong entity) => entity != 0 && p_instance?.goals.Contains(entity) == true;

    /// <summary>Position of the mission's present goal; null if there is none.</summary>
    public static Vector3? GoalPlace { get; private set; }

    public static void UpdateTagInfo(PlayerTagProto netData)
    {
        GoalPlace = netData.TagInfoList.FirstOrDefault()?.Pos?.ToVec3();
        var way = netData.TagInfoList.Find(static tag => tag.IsNavigate);
        p_instance!.goals.Clear();
        foreach (var tag in netData.TagInfoList)
            p_instance.goals.Add(tag.EntityId);
        LegendControl.UpdateServerLegends(netData);
        MarkerControl.UpdateWorldMarker(netData);
        LeadTo(way);
    }

    /// <summary>Forgets the map and its marks. Called when the player leaves the scene.</summary>
    public static void ClearData()
    {
        if (p_instance == null)
            return;
        CurIndoorAreaId = Outdoors;
        GoalPlace = null;
        p_instance.custom.Clear();
        p_instance.mission.Forget();
        LegendControl.ClearData();
        MarkerControl.ClearData();
    }

    protected override Task OnInit()
    {
        PlayerManager.IsGoal = IsGoal;
        navRefreshResolution = ConfigLoader.ClientSetting!.navigationRefreshResolution;
        legendControl.Register();
        Listen(VehicleEvents.OwnVehicleWaits, place =>
        {
            if (place is { } there)
                legendControl.UpdateVehicleLegends(there);
            else
                legendControl.ClearVehicleLegends();
        });
        Listen(SceneCmd.NotifyWanted, static wanted => EventManager.SendEvent(MapEvents.UpdateWantedPlayerLegend, wanted));
        return Task.CompletedTask;
    }

    protected override void OnShutdown()
    {
        legendControl.StopListening();
        MapLoaded = false;
        MapSprite = null;
        SceneCfgId = 0;
        CurIndoorAreaId = Outdoors;
        IndoorAreaTexture = null;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        UpdateNavigationPath(player.Position);
        legendControl.Update(deltaTime);
        markerControl.Update();
    }

    protected override void OnLateUpdate() => legendControl.OnLateUpdate();

    void LoadMap()
    {
        MLog.Info?.Log(LogModule.Map + "Map --- Loading map of scene " + SceneCfgId);
        if (!ConfigLoader.MapUIMap.TryGetValue(SceneCfgId, out var map))
        {
            MLog.Error?.Log(LogModule.Map + "MapManager LoadMap: mapUIMap not found sceneId: " + SceneCfgId);
            return;
        }
        this.map = map;
        streets = null;
        LoaderManager.LoadAssetAsync<Texture>(map.icon, picture =>
        {
            if (map != this.map)
                return;
            MapSprite = picture;
            MapLoaded = true;
            EventManager.SendEvent(MapEvents.MapLoaded);
        });
        // The file with the streets has the same name as the picture.
        LoaderManager.LoadAssetAsync<StreetNet>(Path.ChangeExtension(map.icon, ".asset"), streets => this.streets = map == this.map
            ? streets : this.streets);
    }
}
