/*
 * Runs forward for a second, jumps, lets go of all keys in the air, and measures how far the
 * player still moves along Z once he is back in MoveState.
 */
using PicturesTests.Walking;
using Veyra.Gameplay.Modules.BigWorld.PlayerFsm;
using Xunit;

namespace PicturesTests;

public class RunningLanding
{
    /// Who lets go in the air doesn't stop dead where he lands.
    [Fact]
    public void He_takes_a_step_after_a_running_jump()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -9));
        TestGround.Hold("W", 1);
        TestGround.Hold("W Space", 0.1);
        // Without a jump he would be in MoveState all along, and the landing would be noted at
        // once.
        Assert.IsType<ActionJumpState>(TestGround.Player.FsmComp.CurrentState);
        float? landed = null;
        TestGround.Hold("", 2, () =>
        {
            if (TestGround.Player.FsmComp.CurrentState is MoveState)
                landed ??= TestGround.Player.Transform.Position.Z;
        });
        Assert.InRange(TestGround.Player.Transform.Position.Z - landed!.Value, 0.5f, 1.6f);
    }
}
