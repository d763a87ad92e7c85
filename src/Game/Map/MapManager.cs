/*
 * Holds the scene's map and passes the frames on to navigation, legends and markers. ReloadMap
 * enters a scene: it sets the scene number, looks up the map's row, asks for picture and streets,
 * and reloads the legends. ClearData empties the scene when the player leaves. Static members
 * reach into the single instance; ReloadMap and ClearData put up with its absence, but the
 * conversions and LegendControl need it.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// The map of the scene that the player is in: its picture, what stands on it, and where he wants to go.
public sealed partial class MapManager : BaseManager<MapManager>
{
    readonly WorldMarkerControl _markerControl = new();
    readonly MapLegendControl _legendControl = new();
    MapUI? _map;
    /// <summary>
    /// Null until the streets of the current map have come; UpdateNavigationPath follows no way
    /// before that.
    /// </summary>
    StreetNet? _streets;

    /// What a mission imposes on the small map.
    public static float MiniMapScale { get; set; } = 1;

    /// The scene's number in the tables; 0 before the first.
    public static int SceneCfgId { get; private set; }

    /// Its picture has come.
    public static bool MapLoaded { get; private set; }

    public static Texture? MapSprite { get; private set; }

    public static float MapWidth => p_instance!._map?.width ?? 0;

    public static float MapHeight => p_instance!._map?.height ?? 0;

    /// Metres in each unit of the map.
    public static float MapScale => p_instance!._map?.scale ?? 1;

    public static MapLegendControl LegendControl => p_instance!._legendControl;

    public static WorldMarkerControl MarkerControl => p_instance!._markerControl;

    public static void ReloadMap(int sceneCfgId)
    {
        if (p_instance == null)
            return;
        (SceneCfgId, MapLoaded) = (sceneCfgId, false);
        p_instance.LoadMap();
        LegendControl.ReloadLegends();
    }

    /// Low x is at the right of the map and low z above.
    public static Vector3 GetMapPos(Vector3 worldPos) =>
        p_instance!._map is { } map ? new Vector3((map.worldPos.X - worldPos.X) / map.scale, (worldPos.Z - map.worldPos.Z) / map.scale, 0) : default;

    /// <summary>
    /// Undoes GetMapPos except for the height, which becomes 0. With worldPos at x 100, z 50 and
    /// scale 2, the world's x 80, z 70 is 10, 10 on the map, and comes back as 100 - 20 and 50 +
    /// 20.
    /// </summary>
    public static Vector3 GetWorldPos(Vector3 mapPos) =>
        p_instance!._map is { } map ? new Vector3(map.worldPos.X - mapPos.X * map.scale, 0, map.worldPos.Z + mapPos.Y * map.scale) : default;

    public static float GetMapWidth(float WorldWidth) => WorldWidth / MapScale;

    public static float GetMapHeight(float WorldHeight) => WorldHeight / MapScale;

    public static void UpdateTagInfo(PlayerTagProto netData)
    {
        LegendControl.UpdateServerLegends(netData);
        MarkerControl.UpdateWorldMarker(netData);
    }

    /// The player leaves the scene.
    public static void ClearData()
    {
        if (p_instance == null)
            return;
        CurIndoorAreaId = Outdoors;
        // Forget, unlike Clear, sends no event.
        p_instance._custom.Forget();
        p_instance._mission.Forget();
        // The legends are only marked here and go in the next OnLateUpdate, which does not ask for
        // a player as OnUpdate does.
        LegendControl.ClearData();
        MarkerControl.ClearData();
    }

    protected override Task OnInit()
    {
        // ClientSetting has to be loaded by now.
        _navRefreshResolution = ConfigLoader.ClientSetting!.navigationRefreshResolution;
        _legendControl.Register();
        return Task.CompletedTask;
    }

    protected override void OnShutdown()
    {
        // These are static and would outlive the instance.
        _legendControl.Unregister();
        (MapLoaded, MapSprite, SceneCfgId, CurIndoorAreaId, IndoorAreaTexture) = (false, null, 0, Outdoors, null);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        UpdateNavigationPath(player.Position);
        _legendControl.Update(deltaTime);
        _markerControl.Update();
    }

    protected override void OnLateUpdate() => _legendControl.OnLateUpdate();

    void LoadMap()
    {
        MLog.Info?.Log(LogModule.Map + "Map --- Loading map of scene " + SceneCfgId);
        if (!ConfigLoader.MapUIMap.TryGetValue(SceneCfgId, out var map))
        {
            MLog.Error?.Log(LogModule.Map + "MapManager LoadMap: mapUIMap not found sceneId: " + SceneCfgId);
            return;
        }
        (_map, _streets) = (map, null);
        LoaderManager.LoadAssetAsync<Texture>(map.icon, picture =>
        {
            // A picture asked for before a change of scene may come late; it is dropped when its
            // row is no longer the current one.
            if (map != _map)
                return;
            (MapSprite, MapLoaded) = (picture, true);
            // Sent after both properties are set, so that listeners can read them.
            EventManager.SendEvent(EventId.MapLoaded);
        });
        // The streets lie beside the picture.
        LoaderManager.LoadAssetAsync<StreetNet>(Path.ChangeExtension(map.icon, ".asset"), streets => _streets = map == _map ? streets : _streets);
    }
}
