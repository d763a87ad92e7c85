using System.Globalization;
using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.MLogRuntime;
using Veyra.WorldScene;

namespace Veyra.Gameplay.Flow;

/// The city around the player: there before he sets foot in it, and gone when he leaves.
static class GameWorld
{
    const int TitleScene = 1;

    /// All of it that the camera of the title sees.
    internal static Task ShowFromTitle() => SceneManager.Arrive(TitleScene, Camera.Main?.Transform.Position ?? Vector3.Zero, waitAllLoaded: true);

    /// Returns when there is ground to stand on.
    internal static async Task Load(int sceneCfgId, Vector3 place)
    {
        await SceneManager.Arrive(sceneCfgId, place);
        if (SceneManager.MainSceneCfgId != sceneCfgId)
            throw new FileNotFoundException($"场景文件缺失 The files of scene {sceneCfgId} are missing.");
    }

    /// Returns when there is ground at another place, too: he must be put there in the same frame.
    internal static Task Prepare(Vector3 place) => SceneManager.Arrive(SceneManager.MainSceneCfgId, place);

    internal static void Follow(Transform player)
    {
        Note("Enters the city at", player.Position);
        StreamingSceneManager.SetWorldColliderCenterTransform(player);
    }

    /// Whatever of it and of him there is. The connection stays.
    internal static async Task Clear()
    {
        if (PlayerManager.PlayerTransform is { } player)
            Note("Leaves the city at", player.Position);
        Define.isGameInitialized = false;
        HeartBeatManager.ClosePing();
        PlayerManager.DespawnLocalPlayer();
        PedManager.ClearAll();
        DataManager.SetSceneUnique(0);
        DataManager.ClearAll();
        DataManager.RemoveMainPlayer();
        CameraManager.SwitchCameraMode(CameraMode.None);
        StreamingSceneManager.SetWorldColliderCenterTransform(null);
        MoneyManager.Clear();
        MapManager.ClearData();
        await MuiPanelOpenTool.ClosePanelsOfPlay();
    }

    static void Note(string what, Vector3 place) =>
        MLog.Info?.Log(LogModule.Scene + string.Create(CultureInfo.InvariantCulture, $"{what} {place.X:0.0} {place.Y:0.0} {place.Z:0.0}"));
}
