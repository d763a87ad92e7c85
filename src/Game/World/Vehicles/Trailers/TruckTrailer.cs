using Engine.Physics;

namespace Veyra.World.Vehicles;

/// What a trailer consists of beside its body: wheels, the leg on which it stands alone, and the joint at its coupling, which is its origin.
public sealed class TruckTrailer : Component
{
    public Wheel[] wheels = [];

    /// They turn as it rolls.
    public Transform[] wheelModels = [];

    public Transform? legs;

    /// Newton metres of each wheel.
    public float brakeForce = 900;

    public LimbJoint joint => field ??= Get<LimbJoint>()!;
}
