using System.Globalization;
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using Veyra.WorldScene;

namespace Veyra.Gameplay.Flow;

/// The city around the player: there before he sets foot in it, and gone when he leaves.
static class GameWorld
{
    const string City = "City";

    static WorldColliders? solids;

    /// Returns when there is ground to stand on.
    internal static async Task Load(Vector3 place)
    {
        solids.Alive()?.Object.Destroy();
        solids = await WorldColliders.Open(City) ?? throw new FileNotFoundException($"城市文件缺失 The files of the city are missing: Scene/{City}/SceneInfo.asset.");
        await solids.Prepare(place);
    }

    /// Returns when there is ground at another place, too.
    internal static Task Prepare(Vector3 place) => solids.Alive()?.Prepare(place) ?? Task.CompletedTask;

    internal static void Follow(Transform player)
    {
        Note("Enters the city at", player.Position);
        solids!.Center = player;
    }

    internal static async Task Clear()
    {
        if (PlayerManager.PlayerTransform is { } player)
            Note("Leaves the city at", player.Position);
        NetManager._isActiveQuit = true;
        HeartBeatManager.ClosePing();
        NetManager.Close();
        PlayerManager.DespawnLocalPlayer();
        PedManager.ClearAll();
        DataManager.SetSceneUnique(0);
        DataManager.ClearAll();
        DataManager.RemoveMainPlayer();
        CameraManager.SwitchCameraMode(CameraMode.None);
        solids.Alive()?.Object.Destroy();
        solids = null;
        MoneyManager.Clear();
        MapManager.ClearData();
        await MuiPanelOpenTool.ClosePanelsOfPlay();
    }

    static void Note(string what, Vector3 place) =>
        MLog.Info?.Log(LogModule.Scene + string.Create(CultureInfo.InvariantCulture, $"{what} {place.X:0.0} {place.Y:0.0} {place.Z:0.0}"));
}
