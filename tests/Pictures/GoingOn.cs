using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class GoingOn
{
    static PlayerController Player => TestGround.Player;

    /// <summary>
    /// A player who lets go of the keys in the air takes a step after landing, and one who rolls while running doesn't stand up in between.
    /// </summary>
    [Fact]
    public void The_player_keeps_moving_after_a_running_jump_and_a_roll()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -9));
        TestGround.Hold("W", 1);
        TestGround.Hold("W Space", 0.1);
        Assert.IsType<ActionJumpState>(Player.FsmComp.CurrentState);
        float? landed = null;
        TestGround.Hold("", 2, () =>
        {
            if (Player.FsmComp.CurrentState is MoveState)
                landed ??= Player.Transform.Position.Z;
        });
        Assert.InRange(Player.Transform.Position.Z - landed!.Value, 0.5f, 1.6f);

        Player.Motor.SetPosition(new Vector3(0, 0.02f, -9));
        TestGround.Hold("W", 1);
        TestGround.Hold("W LeftControl", 0.1);
        Assert.IsType<RollState>(Player.FsmComp.CurrentState);
        TestGround.Hold("W", 0.4);
        var slowest = float.MaxValue;
        TestGround.Hold("W", 1, () => slowest = MathF.Min(slowest, Player.Motor.Velocity.Length()));
        Assert.IsType<MoveState>(Player.FsmComp.CurrentState);
        Assert.True(slowest > 2, $"The player slowed down to {slowest:0.0} m/s.");
    }
}
