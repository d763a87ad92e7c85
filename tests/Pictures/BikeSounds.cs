using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class BikeSounds
{
    const int Motorbike = 8;

    /// <summary>Measures the sound output beside a motorbike that rolls on after its rider has left it.</summary>
    [Fact]
    public void A_motorbike_falls_silent_without_a_rider()
    {
        Ear.Open(static () => TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(800, 1, 800)), new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(Motorbike, default);
        Listen("W", 3);
        var roar = Listen("W", 1);
        Assert.True(roar > 0.003f, $"The motorbike isn't heard: {roar}");
        TestDrive.Vehicle.seats[0].LeaveSeat();
        Listen("", 1);
        Assert.InRange(Listen("", 1), 0, 0.0003f);
    }

    /// <summary>Returns the mean loudness, two metres beside the motorbike.</summary>
    static double Listen(string keys, double seconds) =>
        Ear.Loudness(Ear.Hear(keys, seconds, static () => TestDrive.Vehicle.Transform.ToWorld(new Vector3(-2, 1.5f, 0))));
}
