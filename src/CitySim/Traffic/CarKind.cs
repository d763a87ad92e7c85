using CitySim.Roads;
using Engine.Drawing;
using Engine.Physics;

namespace CitySim.Traffic;

/// What one sees of a kind of car, and what the simulation has to know of it. Its origin is on the ground between the
/// axles, z is forward.
public sealed class CarKind
{
    public string Name { get; init; } = "";

    /// The row of the game's table of vehicles, or 0: then no player can have it.
    public int ConfigId { get; init; }

    /// Those that are seen from near have no wheels.
    public MeshLevel[] Levels { get; init; } = [];

    /// What of it one looks through from near; empty where nobody sits to be seen.
    public MeshLevel[] Panes { get; init; } = [];

    /// Where its driver sits: the point on the ground below him, for a seat of the usual height.
    public Vector3 DriverSeat { get; init; }

    /// The box around its body.
    public Vector3 Center { get; init; }

    public Vector3 Size { get; init; }

    /// Places along z, the front one first: only there wheels are steered.
    public float[] Axles { get; init; } = [];

    /// Metres from the middle to the inner face of a wheel.
    public float WheelSide { get; init; }

    public float WheelRadius { get; init; } = 0.34f;

    /// Of the common wheel.
    public float WheelScale { get; init; } = 1;

    /// The middle of those on its right side; the left ones are opposite.
    public Vector3 HeadLamp { get; init; }

    public Vector3 TailLamp { get; init; }

    /// How often it appears, beside the others.
    public float Weight { get; init; } = 1;

    public CarVoice Voice { get; init; } = CarVoice.Common;

    public TrafficGroupType Group { get; init; } = TrafficGroupType.Default;

    /// On rails: metres from its middle to each of its two bogies. Others have 0.
    public float Bogie { get; init; }

    /// The kind that it pulls, and the metres from its own middle to that one's.
    public string Wagon { get; init; } = "";

    public float WagonOffset { get; init; }

    /// Who fits in, beside the driver, and where they get in: places on the ground before its doors.
    public int Capacity { get; init; }

    public Vector3[] Doors { get; init; } = [];

    /// Each car takes one of them.
    public Color32[] Paints { get; init; } = [];

    /// Four wheels on springs that give way so far: front left, front right, rear left, rear right. Rest is how far these are out while
    /// it stands.
    internal Wheel[] HangWheels(Transform car, float travel, float rest)
    {
        var wheels = new Wheel[4];
        for (var i = 0; i < wheels.Length; i++)
        {
            var place = new SceneObject("wheel", car);
            place.Transform.LocalPosition = new Vector3(i % 2 == 0 ? -WheelSide : WheelSide, WheelRadius + rest, Axles[i < 2 ? 0 : ^1]);
            wheels[i] = place.Add<Wheel>();
            (wheels[i].Radius, wheels[i].SuspensionDistance) = (WheelRadius, travel);
        }
        return wheels;
    }
}
