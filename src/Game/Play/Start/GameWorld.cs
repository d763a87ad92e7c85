using System.Globalization;
using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// The scene around the player: there before he sets foot in it, and gone when he leaves.
static class GameWorld
{
    const int TitleScene = 1;

    /// Everybody whom the server has told of has his body.
    internal static bool IsPeopled => DataManager.IsUpdatingFrame && PedManager.IsAllLoaded && MonsterManager.IsAllLoaded;

    internal static bool IsBehindTitle => SceneManager.MainSceneCfgId == TitleScene;

    /// All of the city that the camera of the title sees.
    internal static Task ShowFromTitle() =>
        SceneManager.Arrive(TitleScene, Camera.Main?.Transform.Position ?? Vector3.Zero, SceneTypeEnumProto.City, waitAllLoaded: true);

    /// Returns when there is ground to stand on.
    internal static async Task Load(int sceneCfgId, Vector3 place, SceneTypeEnumProto kind, Action onProgress)
    {
        var isCity = ConfigLoader.SceneInfoMap.GetValueOrDefault(sceneCfgId) is { isMainScene: true };
        if (kind == SceneTypeEnumProto.Dungeon && !isCity)
            await CityManager.Clear();
        else if (kind == SceneTypeEnumProto.Possession)
            await CityManager.Rest();
        await SceneManager.Arrive(sceneCfgId, place, kind);
        if (SceneManager.MainSceneCfgId != sceneCfgId)
            throw new FileNotFoundException(Phrase.Of("场景 {0} 的文件缺失", sceneCfgId));
        if (kind == SceneTypeEnumProto.Possession)
            return;
        // Who races does so through the city, but alone, and waits there for the others.
        CityManager.IsDeserted = isCity && kind is SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match;
        if (kind == SceneTypeEnumProto.Dungeon && !isCity || !Define.openTraffic)
        {
            CityManager.DisableSystem();
            return;
        }
        for (; !DotsCollliderRender.IsAllLoaded; await Frame.Next())
            onProgress();
        await CityManager.ChangeCity(StreamingSceneManager.curSceneFilePath, onProgress);
    }

    internal static void Follow(Transform player)
    {
        Note("Enters the scene at", player.Position);
        StreamingSceneManager.SetWorldColliderCenterTransform(player);
    }

    /// Whatever of it and of him there is. The connection stays.
    internal static void Clear()
    {
        if (PlayerManager.PlayerTransform is { } player)
            Note("Leaves the scene at", player.Position);
        Define.isGameInitialized = false;
        HeartBeatManager.ClosePing();
        PlayerManager.DespawnLocalPlayer();
        PedManager.ClearAll();
        VehicleManager.ClearAll();
        MonsterManager.ClearAll();
        NetObjectManager.ClearAll();
        DataManager.SetSceneUnique(0);
        DataManager.ClearAll();
        DataManager.RemoveMainPlayer();
        CameraManager.SwitchCameraMode(CameraMode.None);
        StreamingSceneManager.SetWorldColliderCenterTransform(null);
        MoneyManager.Clear();
        MapManager.ClearData();
        MissionManager.Leave();
        WorldMissionManager.Leave();
    }

    /// He is still in it, and stands where the server says. A server that was started anew numbers all of them anew, so his
    /// number may have been another's.
    internal static void Return(EnterSceneRes scene)
    {
        PedManager.ClearAll();
        VehicleManager.ClearAll();
        MonsterManager.ClearAll();
        NetObjectManager.ClearAll();
        DataManager.ClearAll();
        SceneEntry.Enter(scene);
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        player.SetNetId(scene.EntityId);
        player.Motor.SetPosition(scene.SelfInfo!.Transform!.Position.ToVec3());
        player.HoldComp.TakeOutAgain();
    }

    /// The loading screen has gone, and the player sees the scene.
    public static void LoadingEndAction()
    {
        switch (SceneManager.UniverseType)
        {
            case SceneTypeEnumProto.City:
                EventManager.SendEvent(StartEvents.EnterCityScene);
                break;
            case SceneTypeEnumProto.Dungeon:
                EventManager.SendEvent(StartEvents.EnterDungeonScene, SceneManager.DungeonId);
                break;
            case SceneTypeEnumProto.Possession:
                EventManager.SendEvent(StartEvents.EnterHouseScene);
                EventManager.SendEvent(StartEvents.EnterGarageScene);
                break;
        }
        LoginManager.CheckIsShowFloatAnnouncement().Forget();
        EventManager.SendEvent(StartEvents.LoadingEnd);
    }

    static void Note(string what, Vector3 place) =>
        MLog.Info?.Log(LogModule.Scene + string.Create(CultureInfo.InvariantCulture, $"{what} {place.X:0.0} {place.Y:0.0} {place.Z:0.0}"));
}
