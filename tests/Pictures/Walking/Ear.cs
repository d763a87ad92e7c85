using Engine.Sound;
using Engine.Sound.Mixing;

namespace PicturesTests.Walking;

/// <summary>Hears the game on the test ground, without a picture.</summary>
static class Ear
{
    /// <summary>Enters the test ground with the player at this place and waits for the sound banks.</summary>
    internal static void Open(Action buildGround, Vector3 place)
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Sounds.OpenInMemory();
        buildGround();
        TestGround.Enter(content, place);
        while (!Mixer.IsReady)
            TestGround.Hold("", 1 / 60d);
    }

    /// <summary>
    /// Holds the keys and returns the samples that are heard meanwhile, left and right interleaved. <paramref name="place"/> is asked in
    /// each frame for the place of the ear.
    /// </summary>
    internal static float[] Hear(string keys, double seconds, Func<Vector3> place)
    {
        var heard = new List<float>();
        var samples = new float[SoundFile.Rate / 60 * 2];
        TestGround.Hold(keys, seconds, () =>
        {
            Sounds.Update(place(), Quaternion.Identity);
            Sounds.Render(samples);
            heard.AddRange(samples);
        });
        return [.. heard];
    }

    /// <summary>Returns the mean loudness.</summary>
    internal static double Loudness(float[] samples) => Math.Sqrt(samples.Sum(static sample => (double)sample * sample) / samples.Length);
}
