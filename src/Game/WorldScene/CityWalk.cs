/*
 * Starts the managers, opens the city's colliders and spawns the local player at a fixed place.
 * The colliders around that place are prepared before he is spawned, and only then does his
 * transform become the centre of the world.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Runtime.Tavro;

namespace Veyra.WorldScene;

/// Takes the player straight into the city.
[StandIn("login, role and the server's word on where he is")]
public static class CityWalk
{
    const string City = "City";

    /// On the pavement of an avenue, looking along it.
    static readonly Vector3 start = new(-166.4f, 0.4f, -222);

    public static async Task Begin()
    {
        // The managers start in this order, each awaited one finishing before the next begins;
        // only the last four start together.
        ManagerCenter.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), CameraManager.CreateInstance(), PlayerManager.CreateInstance());

        // Without ground he would fall for ever.
        if (await WorldColliders.Open(City) is { } world)
        {
            // There is no player to centre on yet, so the start position is passed instead.
            await world.Prepare(start);
            var data = Framework.Lib.IData.Create<PlayerData>();
            data.InitData(1, 1, start, Vector3.Zero);
            await PlayerManager.SpawnLocalPlayer(data);
            world.Center = PlayerManager.PlayerTransform;
        }
        // Happens even if the world didn't open and no player was spawned.
        CursorManager.ForceHideCursor();
    }
}
