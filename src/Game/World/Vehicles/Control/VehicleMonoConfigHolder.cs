using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// What a vehicle consists of. At the root of its template.
public sealed class VehicleMonoConfigHolder : Component
{
    public VehicleType vehicleType;

    /// 0 is the driver's. Doors and places to get in follow the same order.
    public Seat[] seats = [];
    public Transform[] vehicleEnterPoints = [];
    public CarDoor[] doors = [];

    public VehicleLight[] lights = [];
    public CarWheelController[] wheels = [];
    public VehicleDetachablePart[] detachableParts = [];

    /// They take the colours of the paint.
    public MeshRenderer[] BodyColorrRenderers = [];

    /// From near to far. The first one is the car with all its parts.
    public BodyLevel[] BodyLods = [];

    /// The soft patch on the ground below.
    public MeshRenderer? contactShadow;

    public LicensePlate[] LicensePlate = [];
    public VehicleExhaust[] Exhaust = [];

    /// Where smoke and fire come out.
    public Transform? CarSmokeHolderTransform, CarSmokeBlackTransform, SmallCarfireHolderTransform, BigCarfireHolderTransform;

    public AirFlowTrail[] CarAirFlowTrail = [];

    /// Kilometres an hour between which the air streams off its body.
    public float CarAirFlowTrailLowerLimitInKmH = 60, CarAirFlowTrailUpperLimitInKmH = 120;

    /// All of it lies inside.
    public BoxCollider? BoundingTrigger;

    /// A quarter of a metre beside its corners: the way round it.
    public Transform? BoundingBoxFrontLeft, BoundingBoxFrontRight, BoundingBoxRearLeft, BoundingBoxRearRight;

    /// Where a trailer hangs itself on, on the ground below the ball. Most vehicles have none.
    public Transform? Hitch;

    /// Where it shows what it carries.
    public Transform? CargoAttachmentPoint;

    public Curve NpcEngineSoundCurve = new([]);

    /// What a crash hits.
    public Collider[] damageColliders = [];
    public bool useDamage = true;

    /// Layers that can harm it at all, and those that count as walls.
    public int damageFilter = Layers.All, wallLayerMask = Layers.All;

    public float frontDamageMultiplier = 2, sideDamageMultiplier = 1, rearDamageMultiplier = 0.5f;

    /// Degrees that count as front, and as rear.
    public float frontCollisionAngleRange = 45;

    public bool meshDeformation = true, lightDamage = true, partDamage = true, doorDamage = true;

    /// What gets dents.
    public MeshRenderer[] meshFilters = [];

    /// Metres.
    public float lightDamageRadius = 0.5f, damageRadius = 0.5f, maximumDamage = 0.5f;
    public float lightDamageMultiplier = 1, damageMultiplier = 1, randomizeVertices = 1;

    /// Only the one of its type is there.
    public CarConfigHolder? CarConfigHolder;
}
