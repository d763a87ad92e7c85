/*
 * Pushes a boat over dry ground and checks that its bow sound plays, then reports the boat as dead
 * through its status and checks that the sound has stopped. Both checks look at the sound on the
 * boat's own object, so the same sound elsewhere would not count.
 */
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class BoatSounds
{
    const int Boat = 11;

    [Fact]
    public void The_water_along_the_hull_falls_silent_when_the_boat_is_destroyed()
    {
        Ear.Open(static () => TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(800, 1, 800)), new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestDrive.Begin(Boat, default);
        var boat = TestDrive.Vehicle;
        // There is no water here, so the boat is pushed.
        TestGround.Hold("W", 1, () => boat.rb.Velocity = boat.Transform.Forward * 10);
        Assert.True(Mixer.IsPlaying("Boat_Bow", boat.Object), "The water isn't heard.");
        TestDrive.Tell(static news => news.BaseStatus = new() { IsDead = true });
        // Listening for a second also lets time pass, so the death can take effect before the two
        // checks.
        Ear.Hear("", 1, () => boat.Transform.Position);
        Assert.True(boat.VehicleStatusComp.IsDead, "The boat isn't destroyed.");
        Assert.False(Mixer.IsPlaying("Boat_Bow", boat.Object), "The water is still heard.");
    }
}
