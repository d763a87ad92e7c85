using System.Globalization;
using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Loads the scene around the player before he enters it, and clears it when he leaves.</summary>
static class GameWorld
{
    /// <summary>Id of the scene behind the title screen.</summary>
    const int TitleScene = 1;

    /// <summary>Whether everybody whom the server has reported has a loaded model.</summary>
    internal static bool IsPeopled => DataManager.IsUpdatingFrame && PedManager.IsAllLoaded && MonsterManager.IsAllLoaded;

    internal static bool IsBehindTitle => SceneManager.MainSceneCfgId == TitleScene;

    /// <summary>Loads the part of the city that the title's camera sees.</summary>
    internal static Task ShowFromTitle() =>
        SceneManager.Arrive(TitleScene, Camera.Main?.Transform.Position ?? Vector3.Zero, SceneTypeEnumProto.City, waitAllLoaded: true);

    /// <summary>Loads a scene. Returns when the ground at the given place exists.</summary>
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
        // Races take place in the city, but without traffic and pedestrians. The same is true while players wait for a match.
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
        Land(PlayerManager.Controller!);
    }

    /// <summary>
    /// Puts a pilot who was away for so long that the server has given the seat away on the ground. Otherwise the pilot would fall.
    /// </summary>
    static void Land(PlayerController player)
    {
        if (DataManager.Player?.PersonStatus is not { IsDriving: true })
            player.ComeDown();
    }

    /// <summary>Removes the player and everything in the scene. The connection to the server stays open.</summary>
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

    /// <summary>
    /// Resumes the scene after a lost connection, at the position that the server reports. All entity ids are read anew, because a
    /// restarted server assigns new ones.
    /// </summary>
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
        Land(player);
    }

    /// <summary>
    /// Called when the loading screen closes. Sends the events for entering this kind of scene, and shows the announcement if there is one.
    /// </summary>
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
