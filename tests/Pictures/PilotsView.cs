/*
 * Flies a plane and then a helicopter by held keys, checks the readings in gp-flight and puts
 * three moments into one sheet. Board seats the player and tells the HUD that he is driving, Run
 * holds keys for some seconds, and Leave undoes the boarding before the next craft is made at the
 * same place. The checks depend on the runs before them, since speed and height carry over from
 * one to the next.
 */
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Protocol;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The instruments of an aeroplane that accelerates on the runway, brakes, and climbs with folded wheels, and those of a helicopter.
/// </summary>
public class PilotsView() : GroundPicture(900, 3000, Asphalt)
{
    /// <summary>On a busy machine an aircraft may appear a frame later.</summary>
    protected override int Tolerated => 20;

    protected override void Build()
    {
        base.Build();
        // Stripes 12 long follow every 24, so the gaps are as long as the stripes; their centres
        // go from -20 to 59 * 24 - 20 = 1396.
        for (var i = 0; i < 60; i++)
            TestGround.Box(new(0, 0.005f, i * 24 - 20), new(0.4f, 0.01f, 12), 0xF2EBDD);
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(2.4f, 0.1f, -1));
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Run("", 1 / 60d);
        Cursor.IsVisible = false;
        var plane = Board(12, new Vector3(0, 0.05f, 0));
        Run("W", 4);
        var moments = new List<Picture> { Graphics.Read() };
        Assert.Equal("000°", Text("txt-heading"));
        Run("S", 1);
        Assert.True(Find("txt-brake").IsShown && !Find("txt-gear").IsShown);

        // This single object serves as the plane's wheels, which the climb below must report as
        // "Wheels up".
        plane.Vehicle.Get<AircraftConfigHolder>()!.gears = [new SceneObject("wheel", plane.Vehicle.Transform).Transform];
        Run("W", 7);
        Run("W Down", 4);
        Run("W Down Right", 2);
        moments.Add(Graphics.Read());
        Assert.Equal("Wheels up", Text("txt-gear"));
        // The label reads like "000°", so its first three characters are the number; it may be up
        // to 12 degrees off the plane's own heading.
        Assert.Equal(plane.Vehicle.Transform.WorldAngles.Y, int.Parse(Text("txt-heading")[..3]), 12f);
        Assert.True(Find("img-climbArrow").Style.Translate!.Value.Y.Value < -4);
        Leave(plane);

        var helicopter = Board(13, new Vector3(0, 0.05f, 0));
        Run("W", 9);
        moments.Add(Graphics.Read());
        Assert.False(Find("gp-fuel").IsShown);
        Leave(helicopter);
        return Sheet.Of([.. moments.Select(static picture => picture.Resized(960, 540))], 2);
    }

    static ParkedCar Board(int model, Vector3 place)
    {
        TestGround.Player.Motor.SetPositionAndRotation(place + new Vector3(2.4f, 0.1f, -1), System.Numerics.Quaternion.Identity);
        var craft = new ParkedCar(model, place, 0);
        Run("", 0.5);
        EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput);
        // Getting in takes time, so the player's state is polled every 0.1 seconds, for at most 12
        // seconds.
        for (var time = 0.0; time < 12 && TestGround.Player.FsmComp.CurrentState is not DrivingCarState; time += 0.1)
            Run("", 0.1);
        // The HUD gets the driving status by this message, and the vehicle's id in it ties the
        // status to the craft just made.
        PlayHud.Tell(new PlayerDataUpdate
            { EntityId = PlayHud.Self, PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = craft.Vehicle.NetId } });
        craft.Tell(PlayHud.Self);
        Run("", 0.5);
        return craft;
    }

    static void Leave(ParkedCar craft)
    {
        // The empty status takes back the driving status that Board sent, and the last second
        // gives the exit time before another craft is boarded.
        EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, PersonStatus = new PersonStatusInfo() });
        craft.Remove();
        Run("", 1);
    }

    static Element Find(string name) => UIManager.RootView.Find("gp-flight")!.Find(name)!;

    static string Text(string name) => ((MLabel)Find(name)).text;

    static void Run(string keys, double seconds) => TestGround.Hold(keys, seconds, Roots.Update);
}
