/*
 * Takes one player through a single unbroken run and checks that each movement is loud enough, or
 * that a certain sound plays on the player. The steps depend on their order, because each starts
 * in the state that the previous one left: the landing, for example, belongs to the jump before
 * it.
 */
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class BodySounds
{
    /// <summary>Measures the sound output while the player jumps, lands and rolls.</summary>
    [Fact]
    public void A_jump_a_landing_a_roll_and_a_deep_fall_are_heard()
    {
        Ear.Open(Course.Build, new Vector3(0, 0.02f, -8));
        // The result is dropped, so that noise from the start of the scene doesn't count in the
        // silence measured next.
        Listen("", 0.5);
        Assert.InRange(Listen("", 1), 0, 0.0001f);
        Assert.True(Listen("Space", 0.3) > 0.01f, "The jump isn't heard.");
        Assert.True(Listen("", 1.5) > 0.05f, "The landing isn't heard.");
        Assert.True(Listen("LeftControl", 0.6) > 0.01f, "The roll isn't heard.");
        var cries = 0;
        TestGround.Player.Motor.SetPosition(TestGround.Player.Transform.Position + Vector3.UnitY * 12);
        // A cry can be over before the three seconds are, so it is looked for during the wait and
        // not after it.
        TestGround.Hold("", 3, () => cries += Mixer.IsPlaying("Player_Hurt", TestGround.Player.Object) ? 1 : 0);
        Assert.True(cries > 0, "The player doesn't cry out in a deep fall.");
        TestGround.WaitFor(LoaderManager.InstantiateAsync("Effects/SmokeCloud.prefab", TestGround.Player.Transform.Position,
            Quaternion.Identity, Vector3.One, null));
        var coughs = 0;
        TestGround.Hold("", 3, () => coughs += Mixer.IsPlaying("Player_Cough", TestGround.Player.Object) ? 1 : 0);
        Assert.True(coughs > 0, "Nobody coughs in the smoke.");
    }

    /// <summary>Returns the loudest moment, heard from the player's head.</summary>
    static float Listen(string keys, double seconds) =>
        Ear.Hear(keys, seconds, static () => TestGround.Player.Transform.Position + Vector3.UnitY * 1.6f).Max(MathF.Abs);
}
