/*
 * Drives a car by keys and compares the loudness beside it while it idles, accelerates and stands
 * without a driver. Listen does both the driving and the measuring, so calls whose result is
 * dropped just let time pass.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class CarSounds
{
    /// <summary>Measures the sound output beside the car.</summary>
    [Fact]
    public void An_engine_idles_accelerates_and_is_silent_without_a_driver()
    {
        Ear.Open(static () => TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(400, 1, 400)), new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(1, default);
        // The first seconds aren't measured, so the start doesn't count as idling.
        Listen("", 3);
        var idle = Listen("", 1);
        var roar = Listen("W", 2.5);
        Assert.True(idle > 0.003f, $"The idling engine isn't heard: {idle}");
        Assert.True(roar > 1.6f * idle, $"The accelerating engine isn't louder: {roar} after {idle}");
        Listen("S", 3);
        // The sound gets 3 s to fade before silence is measured.
        TestDrive.Vehicle.seats[0].LeaveSeat();
        Listen("", 3);
        Assert.InRange(Listen("", 1), 0, 0.0003f);
    }

    /// <summary>Returns the mean loudness, two metres beside the car.</summary>
    static double Listen(string keys, double seconds) =>
        Ear.Loudness(Ear.Hear(keys, seconds, static () => TestDrive.Vehicle.Transform.ToWorld(new Vector3(-3, 1.5f, 0))));
}
