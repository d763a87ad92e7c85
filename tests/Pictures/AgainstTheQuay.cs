/*
 * Lets the player swim against a wall from eight directions and checks that head and hands don't
 * enter it. Each round puts the swimmer in front of the same point, holds the keys and looks at
 * the bones while the swimmer moves. Faults are collected over all rounds and reported together.
 */
using Engine.Physics;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class AgainstTheQuay
{
    /// <summary>
    /// A swimmer's capsule lies flat, but the one that collides with walls is upright. At a wall the body must be upright as well.
    /// </summary>
    [Fact]
    public void A_swimmer_at_a_wall_keeps_head_and_hands_out_of_it()
    {
        var between = (Seaside.Enter()[40] + new Vector3(17, 0, 0)) with { Y = -2.85f };
        var bones = new[] { "Head", "LeftHand", "RightHand" }.Select(name => TestGround.Player.AnimationComp.LayerPlayer.Bone(name)!)
            .ToArray();
        // A set keeps one entry per bone and angle, although the check runs many times.
        var faults = new SortedSet<string>();
        var touched = new Collider[1];
        for (var side = 0; side < 8; side++)
        {
            // The angles go from -70 to 70 degrees in steps of 20, so the swimmer meets the wall
            // from both sides at a slant.
            var angle = (side - 3.5f) * 20;
            var way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, angle, 0)));
            // Starting 4 m back along the way makes each path lead through the same point.
            Seaside.Put(between - way * 4);
            TestGround.Hold(side % 2 == 0 ? "W" : "W LeftShift", 4, () =>
            {
                TestGround.Player.MoveComp.SetCustomForward(way);
                foreach (var bone in bones)
                    if (PhysicsWorld.Overlap(Capsule.Sphere(0.01f), bone.Position, touched, Layers.Mask("Grounds"), TriggerRule.Ignore) > 0)
                        faults.Add($"{bone.Object.Name} is in the wall at {angle} degrees");
            });
            // If the player had left the water, the round would say nothing about swimming.
            Assert.IsType<SwimmingState>(TestGround.Player.FsmComp.CurrentState);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
