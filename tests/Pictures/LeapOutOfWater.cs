using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class LeapOutOfWater
{
    /// <summary>
    /// In open water the key lifts the player to his chest, and he swims on. Beside the quay the same key takes him onto it.
    /// </summary>
    [Fact]
    public void Space_lifts_a_swimmer_out_of_the_water_or_onto_a_near_edge()
    {
        const float surface = -1.5f;
        var between = (Seaside.Enter()[40] + new Vector3(17, 0, 0)) with { Y = -2.85f };
        Seaside.Put(between - new Vector3(0, 0, 12));
        var highest = -10f;
        TestGround.Hold("Space", 0.1, Watch);
        TestGround.Hold("", 2.5, Watch);
        Assert.InRange(highest, surface - 1.1f, surface - 0.5f);
        Assert.IsType<SwimmingState>(TestGround.Player.FsmComp.CurrentState);

        Seaside.Put(between - new Vector3(0, 0, 4));
        TestGround.Hold("W", 3, Ahead);
        Assert.IsType<SwimmingState>(TestGround.Player.FsmComp.CurrentState);
        TestGround.Hold("W Space", 0.1, Ahead);
        TestGround.Hold("", 2.5);
        Assert.IsType<MoveState>(TestGround.Player.FsmComp.CurrentState);
        Assert.InRange(TestGround.Player.Transform.Position.Y, 0, 0.5f);

        void Watch() => highest = MathF.Max(highest, TestGround.Player.Transform.Position.Y);

        static void Ahead() => TestGround.Player.MoveComp.SetCustomForward(Vector3.UnitZ);
    }
}
