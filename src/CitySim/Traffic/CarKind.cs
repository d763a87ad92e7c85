using CitySim.Roads;
using Engine.Drawing;
using Engine.Physics;

namespace CitySim.Traffic;

/// <summary>
/// Describes a kind of car: its meshes and what the simulation has to know. The origin is on the ground between the axles, with z forward.
/// </summary>
public sealed class CarKind
{
    public string Name { get; init; } = "";

    /// <summary>Row in the game's table of vehicles, or 0 if players can't take cars of this kind.</summary>
    public int ConfigId { get; init; }

    /// <summary>Meshes of the body. The detailed ones have no wheels, which are drawn separately.</summary>
    public MeshLevel[] Levels { get; init; } = [];

    /// <summary>Meshes of the windows for the detailed view; empty for cars whose driver isn't visible.</summary>
    public MeshLevel[] Panes { get; init; } = [];

    /// <summary>The windows while the driver's one is open; empty for cars whose driver never leans out.</summary>
    public MeshLevel[] PanesWhenOpen { get; init; } = [];

    /// <summary>Position of the driver's seat: the point on the ground below it, for a seat of normal height.</summary>
    public Vector3 DriverSeat { get; init; }

    /// <summary>Centre of the bounding box.</summary>
    public Vector3 Center { get; init; }

    public Vector3 Size { get; init; }

    /// <summary>Positions of the axles along z, front axle first. Only the wheels of the front axle are steered.</summary>
    public float[] Axles { get; init; } = [];

    /// <summary>Distance in metres from the middle of the car to the inner face of a wheel.</summary>
    public float WheelSide { get; init; }

    public float WheelRadius { get; init; } = 0.34f;

    /// <summary>Size of the wheel relative to the shared wheel mesh.</summary>
    public float WheelScale { get; init; } = 1;

    /// <summary>Centre of the right headlamp; the left one is mirrored.</summary>
    public Vector3 HeadLamp { get; init; }

    /// <summary>Centre of the right tail lamp; the left one is mirrored.</summary>
    public Vector3 TailLamp { get; init; }

    /// <summary>Centre of the blue lamp on the roof of a patrol car; the red one is mirrored. Zero for all other cars.</summary>
    public Vector3 Beacon { get; init; }

    /// <summary>Relative frequency in the traffic.</summary>
    public float Weight { get; init; } = 1;

    public CarVoice Voice { get; init; } = CarVoice.Common;

    public TrafficGroupType Group { get; init; } = TrafficGroupType.Default;

    /// <summary>For vehicles on rails, the distance in metres from the middle to each of the two bogies; otherwise 0.</summary>
    public float Bogie { get; init; }

    /// <summary>Name of the kind of wagon that this vehicle pulls, or empty.</summary>
    public string Wagon { get; init; } = "";

    /// <summary>Distance in metres from the middle of this vehicle to the middle of its wagon.</summary>
    public float WagonOffset { get; init; }

    /// <summary>Number of passengers, without the driver.</summary>
    public int Capacity { get; init; }

    /// <summary>Places on the ground in front of the doors, where passengers get in.</summary>
    public Vector3[] Doors { get; init; } = [];

    /// <summary>Possible paint colours, of which each car gets one.</summary>
    public Color32[] Paints { get; init; } = [];

    /// <summary>
    /// Creates four sprung wheels: front left, front right, rear left, rear right. <paramref name="travel"/> is the length of the
    /// suspension, <paramref name="rest"/> its extension while the car stands, both in metres.
    /// </summary>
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
