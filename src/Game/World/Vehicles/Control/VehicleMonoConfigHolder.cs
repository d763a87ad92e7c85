using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>References to all parts of a vehicle. Lies on the root object of its template.</summary>
public sealed class VehicleMonoConfigHolder : Component
{
    public VehicleType vehicleType;

    /// <summary>The seats, starting with the driver's. Boarding places and doors have the same order.</summary>
    public Seat[] seats = [];
    public Transform[] vehicleEnterPoints = [];
    public CarDoor[] doors = [];

    public VehicleLight[] lights = [];
    public CarWheelController[] wheels = [];
    public VehicleDetachablePart[] detachableParts = [];

    /// <summary>Renderers that take the colours of the paint.</summary>
    public MeshRenderer[] BodyColorrRenderers = [];

    /// <summary>Levels of detail from near to far. The first is the complete vehicle.</summary>
    public BodyLevel[] BodyLods = [];

    /// <summary>Renderer of the soft shadow below the vehicle.</summary>
    public MeshRenderer? contactShadow;

    public LicensePlate[] LicensePlate = [];
    public VehicleExhaust[] Exhaust = [];

    /// <summary>Positions of smoke and fire for the stages of damage.</summary>
    public Transform? CarSmokeHolderTransform, CarSmokeBlackTransform, SmallCarfireHolderTransform, BigCarfireHolderTransform;

    public AirFlowTrail[] CarAirFlowTrail = [];

    /// <summary>Speed in kilometres per hour from which the airflow is visible.</summary>
    public float CarAirFlowTrailLowerLimitInKmH = 60;

    /// <summary>Speed in kilometres per hour from which the airflow is fully visible.</summary>
    public float CarAirFlowTrailUpperLimitInKmH = 120;

    /// <summary>Box that contains the whole vehicle.</summary>
    public BoxCollider? BoundingTrigger;

    /// <summary>Points 0.25 metres outside the vehicle's corners, for walking around it.</summary>
    public Transform? BoundingBoxFrontLeft, BoundingBoxFrontRight, BoundingBoxRearLeft, BoundingBoxRearRight;

    /// <summary>Point on the ground below the tow bar where trailers are attached; null for most vehicles.</summary>
    public Transform? Hitch;

    /// <summary>Parent of the visible cargo.</summary>
    public Transform? CargoAttachmentPoint;

    public Curve NpcEngineSoundCurve = new([]);

    /// <summary>Colliders whose collisions do damage.</summary>
    public Collider[] damageColliders = [];
    public bool useDamage = true;

    /// <summary>Layers of the bodies that can damage the vehicle.</summary>
    public int damageFilter = Layers.All;

    /// <summary>Layers that count as walls.</summary>
    public int wallLayerMask = Layers.All;

    public float frontDamageMultiplier = 2, sideDamageMultiplier = 1, rearDamageMultiplier = 0.5f;

    /// <summary>
    /// Width in degrees of the sector in which a hit counts as coming from the front. The sector for the rear is equally wide.
    /// </summary>
    public float frontCollisionAngleRange = 45;

    public bool meshDeformation = true, lightDamage = true, partDamage = true, doorDamage = true;

    /// <summary>Meshes that can be dented.</summary>
    public MeshRenderer[] meshFilters = [];

    /// <summary>Distance in metres from a hit within which lamps break.</summary>
    public float lightDamageRadius = 0.5f;

    /// <summary>Distance in metres from a hit within which the body is dented and other parts are damaged.</summary>
    public float damageRadius = 0.5f;

    /// <summary>Maximum depth of a dent in metres.</summary>
    public float maximumDamage = 0.5f;
    public float lightDamageMultiplier = 1, damageMultiplier = 1, randomizeVertices = 1;

    /// <summary>Settings for driving; null unless the vehicle is a car.</summary>
    public CarConfigHolder? CarConfigHolder;
}
