/*
 * Feeds frame updates into a frame intake, steps the game loop on a manual clock and counts the
 * "Air wall" objects at the root of the active scene. The wall boxes come from an in-memory asset
 * found by the name that the update carries.
 */
using Engine.Assets;
using Engine.Physics;
using EngineTests;
using Veyra.Protocol;

namespace GameTests;

public sealed class AirWallTests
{
    [Fact]
    public async Task Invisible_walls_stay_until_a_frame_changes_them()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        Workers.KeepPaceWith(loop);
        var assets = new MemoryAssets();
        assets.Add("AirWalls/Harbour.asset", "data",
            """{ "$type": "AirWallBoxes", "Walls": [{ "Size": [9, 5, 1] }, { "Size": [1, 5, 9] }] }""");
        AssetStore.Open("walls", assets);
        Layers.Define(1, "InvisibleWall");
        await EventManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await InvisibleWallManager.CreateInstance();
        DataManager.PlayerSwitchScene(new PlayerDataUpdate { EntityId = 1 });
        var frames = new FrameIntake();

        // The three calls build on each other: "Harbour" creates its two boxes, null surroundings
        // leave those two standing, and surroundings that name no wall remove them.
        Assert.Equal(2, WallsAfter(new EnvInfo { AirWall = "Harbour" }));
        Assert.Equal(2, WallsAfter(null));
        Assert.Equal(0, WallsAfter(new EnvInfo()));

        int WallsAfter(EnvInfo? surroundings)
        {
            frames.UpdateFrame(new FrameDataUpdate { SceneUnique = DataManager.SceneUnique, EnvInfo = surroundings }, isAll: false);
            for (var i = 0; i < 20; i++)
            {
                clock.Advance(0.1);
                loop.Step();
            }
            return Engine.Scene.Active.Roots.Count(static root => root.Name == "Air wall");
        }
    }
}
