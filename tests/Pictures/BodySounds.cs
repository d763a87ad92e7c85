using Engine.Sound;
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
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Sounds.OpenInMemory();
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        while (!Mixer.IsReady)
            TestGround.Hold("", 1 / 60d);
        Listen("", 0.5);
        Assert.InRange(Listen("", 1), 0, 0.0001f);
        Assert.True(Listen("Space", 0.3) > 0.01f, "The jump isn't heard.");
        Assert.True(Listen("", 1.5) > 0.05f, "The landing isn't heard.");
        Assert.True(Listen("LeftControl", 0.6) > 0.01f, "The roll isn't heard.");
        var cries = 0;
        TestGround.Player.Motor.SetPosition(TestGround.Player.Transform.Position + Vector3.UnitY * 12);
        TestGround.Hold("", 3, () => cries += Mixer.IsPlaying("Player_Hurt", TestGround.Player.Object) ? 1 : 0);
        Assert.True(cries > 0, "The player doesn't cry out in a deep fall.");
    }

    /// <summary>Returns the loudest moment, heard from the player's head.</summary>
    static float Listen(string keys, double seconds)
    {
        var loudest = 0f;
        var samples = new float[SoundFile.Rate / 60 * 2];
        TestGround.Hold(keys, seconds, () =>
        {
            Sounds.Update(TestGround.Player.Transform.Position + Vector3.UnitY * 1.6f, Quaternion.Identity);
            Sounds.Render(samples);
            loudest = Math.Max(loudest, samples.Max());
        });
        return loudest;
    }
}
