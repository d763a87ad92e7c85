using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// The map of the scene that the player is in: its picture, what stands on it, and where he wants to go.
public sealed partial class MapManager : BaseManager<MapManager>
{
    readonly WorldMarkerControl markerControl = new();
    readonly MapLegendControl legendControl = new();
    readonly HashSet<ulong> goals = [];
    MapUI? map;
    StreetNet? streets;

    /// What a mission imposes on the small map.
    public static float MiniMapScale { get; set; } = 1;

    /// The scene's number in the tables; 0 before the first.
    public static int SceneCfgId { get; private set; }

    /// Its picture has come.
    public static bool MapLoaded { get; private set; }

    public static Texture? MapSprite { get; private set; }

    /// Where its surroundings lie, if it has any.
    public static string? LandAddress =>
        p_instance!.map is { } map && Path.ChangeExtension(map.icon, null) + "_Land.asset" is var address
        && LoaderManager.ContainsKey(address) ? address : null;

    public static float MapWidth => p_instance!.map?.width ?? 0;

    public static float MapHeight => p_instance!.map?.height ?? 0;

    /// Metres in each unit of the map.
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

    /// Low x is at the right of the map and low z above.
    public static Vector3 GetMapPos(Vector3 worldPos) =>
        p_instance!.map is { } map ? new Vector3((map.worldPos.X - worldPos.X) / map.scale, (worldPos.Z - map.worldPos.Z) / map.scale, 0)
        : default;

    public static Vector3 GetWorldPos(Vector3 mapPos) =>
        p_instance!.map is { } map ? new Vector3(map.worldPos.X - mapPos.X * map.scale, 0, map.worldPos.Z + mapPos.Y * map.scale) : default;

    public static float GetMapWidth(float WorldWidth) => WorldWidth / MapScale;

    public static float GetMapHeight(float WorldHeight) => WorldHeight / MapScale;

    /// Whoever or whatever his mission marks comes first among what he can turn to.
    public static bool IsGoal(ulong entity) => entity != 0 && p_instance?.goals.Contains(entity) == true;

    /// <summary>Where the player's mission leads now; null without a goal.</summary>
    public static Vector3? GoalPlace { get; private set; }

    public static void UpdateTagInfo(PlayerTagProto netData)
    {
        GoalPlace = netData.TagInfoList.FirstOrDefault()?.Pos?.ToVec3();
        var way = netData.TagInfoList.Find(static tag => tag.IsNavigate);
        // Somebody whom the player has to follow: no way leads there, but the view does.
        if (way == null && netData.TagInfoList.Find(static tag => tag.TagType == TagType.Entity) is { } person && !IsGoal(person.EntityId))
            CameraControlBridge.TurnTo(NetEntityManager.TryQueryGameObject(person.EntityId, out var there) ? there.Transform.Position
                : person.Pos.ToVec3());
        p_instance!.goals.Clear();
        foreach (var tag in netData.TagInfoList)
            p_instance.goals.Add(tag.EntityId);
        LegendControl.UpdateServerLegends(netData);
        MarkerControl.UpdateWorldMarker(netData);
        LeadTo(way);
    }

    /// The player leaves the scene.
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
        // The streets lie beside the picture.
        LoaderManager.LoadAssetAsync<StreetNet>(Path.ChangeExtension(map.icon, ".asset"), streets => this.streets = map == this.map
            ? streets : this.streets);
    }
}
