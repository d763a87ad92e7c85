/*
 * Checks PositionAdjuster with a capsule on flat ground around a single obstacle: whether a place
 * is free, where the nearest free one is, and whether a path is clear.
 */
using System.Numerics;
using Engine.Physics;

namespace GameTests;

public sealed class PositionAdjusterTests
{
    /// <summary>Places are tested half a metre above the ground, because the ground itself is on a layer of obstacles.</summary>
    [Fact]
    public void A_player_whose_place_is_taken_gets_the_nearest_free_one()
    {
        _ = new GameLoop(new ManualClock());
        // The ground's top lies at height 0. The obstacle stands on it and covers -1 to 1 along X
        // and Z.
        Box(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        Box(new Vector3(0, 1, 0), new Vector3(2, 2, 2));
        var body = new CapsuleInfo(1.8f, 0.3f);
        Assert.False(PositionAdjuster.IsPositionValid(new Vector3(0.5f, 0, 0), body));
        Assert.True(PositionAdjuster.IsPositionValid(new Vector3(4, 0, 0), body));
        var found = PositionAdjuster.SpiralSearch(default, body);
        // The larger of the two distances must exceed 1, or the place would still be inside the
        // obstacle.
        Assert.True(Math.Max(Math.Abs(found.X), Math.Abs(found.Z)) is > 1 and < 3 && Math.Abs(found.Y) < 0.01f,
            $"The free place is {found}.");
        // Both ends are free, but the obstacle lies between them.
        Assert.False(PositionAdjuster.IsPathClear(new Vector3(-3, 0, 0), new Vector3(3, 0, 0), body));
    }

    static void Box(Vector3 center, Vector3 size)
    {
        var box = new SceneObject("box");
        box.Transform.Position = center;
        box.Add<BoxCollider>().Size = size;
    }
}
