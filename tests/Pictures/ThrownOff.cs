/*
 * Puts the player into the ragdoll state while W is held, and waits until he leaves it by himself.
 * The checks then compare him with what was noted before the fall: the pose of his model and the
 * list of his physical parts.
 */
using Engine.Physics;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class ThrownOff
{
    /// <summary>
    /// The player is thrown off as from a motorcycle: he flies, tumbles, lies still and gets up, with the same parts of the body as before.
    /// </summary>
    [Fact]
    public void A_player_who_is_thrown_off_gets_up_again()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.Hold("", 0.5);
        var player = TestGround.Player;
        var model = player.Transform.Find("Model")!;
        var parts = Parts();
        var highest = 0f;
        player.FsmComp.ChangeState<RagdollState>();
        // Ends as soon as he is up, after 15 seconds at the latest; the type check below fails if
        // he still lies. The callback notes the height during each second, since the peak falls
        // between two checks of the state.
        for (var seconds = 0; seconds < 15 && player.FsmComp.CurrentState is RagdollState; seconds++)
            TestGround.Hold("W", 1, () => highest = Math.Max(highest, player.Transform.Position.Y));
        Assert.IsType<MoveState>(player.FsmComp.CurrentState);
        // He started at z = -8, so he must have come more than 5 m forward.
        Assert.True(highest > 1 && player.Transform.Position.Z > -3,
            $"The player flew {highest:0.0} m high and landed at {player.Transform.Position}.");
        Assert.Equal(0, player.Transform.Position.Y, 0.05f);
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (model.LocalPosition, model.LocalRotation));
        Assert.Equal(parts, Parts());

        // Describes colliders, bodies and joints in the order found, with their enabled state, so
        // a part that is lost, added, reordered or left switched off changes the text.
        string Parts()
        {
            var found = new List<Component>();
            player.Object.GetAllInChildren(found);
            return string.Join(' ', found.Where(static part => part is Collider or RigidBody or LimbJoint)
                .Select(static part => $"{part.Object.Name}:{part.GetType().Name}:{part.IsEnabled}"));
        }
    }
}
