using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// The parts of a trailer: its wheels, the leg on which it stands, and the joint at its coupling, which is the object's origin.
/// </summary>
public sealed class TruckTrailer : Component
{
    public Wheel[] wheels = [];

    /// <summary>Models of the wheels, which turn while the trailer rolls.</summary>
    public Transform[] wheelModels = [];

    public Transform? legs;

    /// <summary>Brake torque of each wheel in newton metres.</summary>
    public float brakeForce = 900;

    public LimbJoint joint => field ??= Get<LimbJoint>()!;
}
