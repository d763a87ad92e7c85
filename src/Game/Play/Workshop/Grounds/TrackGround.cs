/*
 * Lays a grid of ramps and lets the player drive on it. Begin builds the ramps, opens an empty
 * world and puts a driver in it; afterwards Run handles the keys. LayRamps also fills the list of
 * places that Run steps through with Tab.
 */
using Engine.Drawing;
using Engine.Input;
using Engine.Physics;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>A test track with ramps, on which all models of the traffic can be driven.</summary>
sealed class TrackGround : TestGround
{
    static readonly Vector3 ramp = new(6, 0.4f, 9);

    /// <summary>Starting positions: in front of the ramps and between them.</summary>
    readonly List<Vector3> places = [new(0, 0.3f, -20)];

    FieldPlayer? driver;
    int place, model;

    internal override string Words =>
        $"{driver?.Speed ?? 0} km/h   F1: another car   Tab: another place   Backspace: back there   F: out and in";

    internal override bool HasOwnView => true;

    protected override async Task Begin()
    {
        LayRamps((TrackSettings)Settings);
        // If the ground was closed while the world opened, no driver is made, and Run isn't called
        // because IsReady stays false.
        if (await OpenWorld() is not { } world)
            return;
        driver = new SceneObject("Driver", Transform).Add<FieldPlayer>();
        driver.Enter(world, places[0]);
        model = driver.NextCar(-1, places[0]);
    }

    protected override void Run()
    {
        if (Devices.IsPressed(Key.F1))
            model = driver!.NextCar(model, places[place]);
        else if (Devices.IsPressed(Key.Tab))
            driver!.PutCar(model, places[place = (place + 1) % places.Count]);
        else if (Devices.IsPressed(Key.Backspace))
            driver!.PutCar(model, places[place]);
    }

    void LayRamps(TrackSettings settings)
    {
        var turn = Angles.ToRotation(new Vector3(-settings.Slope, 0, 0));
        // Raises the centre so that the top edge of the low end is about level with the ground.
        // With a slope of 12, rise is 0.94 and the centre lies at 0.74.
        var rise = MathF.Sin(settings.Slope * Angles.ToRadians) * ramp.Z / 2;
        for (var x = 0; x < settings.XCount; x++)
            for (var z = 0; z < settings.ZCount; z++)
            {
                // Columns are centred on x = 0: three with an offset of 16 stand at -16, 0 and 16.
                var foot = new Vector3((x - (settings.XCount - 1) / 2f) * settings.XOffset, 0, (z + 1) * settings.ZOffset);
                var thing = new SceneObject("Ramp", Transform) { Layer = Layers.Find("Grounds") };
                thing.Transform.SetPose(foot + new Vector3(0, rise - ramp.Y / 2, 0), turn);
                thing.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(ramp, Color32.Rgb(x % 2 == z % 2 ? 0xE8A33C : 0x4A6C8C)), "ramp");
                thing.Add<BoxCollider>().Size = ramp;
                // Adds one place for each row, half a ZOffset before its first ramp: with 40, at z
                // = 20, 60, 100 and so on.
                if (x == 0)
                    places.Add(foot - new Vector3(0, -0.3f, settings.ZOffset / 2));
            }
    }
}
