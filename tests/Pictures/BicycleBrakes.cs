using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class BicycleBrakes
{
    const int Bicycle = 10;

    /// <summary>A bicycle has no marks, and its tyre screeches only while the handbrake is pulled.</summary>
    [Fact]
    public void Only_the_handbrake_of_a_bicycle_screeches()
    {
        Ear.Open(static () => TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(800, 1, 800)), new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(Bicycle, default);
        Assert.Equal(0, Screech("W", 4));
        Assert.InRange(TestDrive.Vehicle.speed, 15, 60);
        Assert.Equal(0, Screech("S", 0.4));
        Assert.Equal(0, Screech("W", 3));
        Assert.InRange(Screech("Space", 0.4), 15, 24);
        TestGround.Hold("W", 0.2);
        Assert.Equal(0, Screech("W", 1));
        Assert.All(Scene.FindAll<SkidMarks>(), static marks => Assert.Equal(Engine.Drawing.Bounds.Empty, marks.WorldBounds));

        // Returns the number of frames in which the tyre is heard.
        static int Screech(string keys, double seconds)
        {
            var frames = 0;
            TestGround.Hold(keys, seconds, () => frames += Mixer.IsPlaying("Car_Skid", TestDrive.Vehicle.Object) ? 1 : 0);
            return frames;
        }
    }
}
