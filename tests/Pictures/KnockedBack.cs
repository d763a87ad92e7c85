/*
 * Gives the player a knockback upwards and towards -Z, then judges the flight by its highest point
 * and by where the player is after three seconds. The player must have entered the ground before
 * the move data is handed over, and the walk at the end is measured from the landing place.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

public class KnockedBack
{
    [Fact]
    public void A_player_who_is_knocked_back_lands_and_can_walk_on()
    {
        Log.Written += static (_, _, _) => { };
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60));
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.Player.Data!.TryUpdateMoveInfoData(new MovementProto
        {
            Model = TraceModel.Knockback, ControlEntity = 1, KnockbackModel = new() { Force = new() { Y = 4, Z = -4 } },
        });
        var highest = 0f;
        TestGround.Hold("", 3, () => highest = MathF.Max(highest, TestGround.Player.Transform.Position.Y));
        var landed = TestGround.Player.Transform.Position;
        Assert.InRange(highest, 0.5f, 4);
        Assert.InRange(landed.Z, -12, -1);
        Assert.InRange(landed.Y, -0.05f, 0.05f);
        TestGround.Hold("W", 1);
        // W leads towards +Z, against the knock, so a player who is still stuck gains nothing and
        // fails.
        Assert.InRange(TestGround.Player.Transform.Position.Z, landed.Z + 1.5f, landed.Z + 5);
    }
}
