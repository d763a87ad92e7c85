using CitySim.Damage;
using Engine.Physics;
using Veyra.Config;
using Contact = Engine.Physics.Contact;

namespace Veyra.World.Vehicles;

/// <summary>A vehicle of the server, of any type. Its object is created from the template in its table row.</summary>
public sealed partial class Vehicle : Controller, IFilmedVehicle, ICollisionReceiver
{
    /// <summary>Height in metres above the recorded position at which the search for the ground starts.</summary>
    internal const float GroundProbe = 0.5f;

    double hornedAt = double.MinValue;
    CarMarker marker = null!;

    public override EntityType EntityType => EntityType.Vehicle;

    public VehicleInputsComp VehicleInputsComp { get; private set; } = null!;
    public VehiclePhysicDampComp VehiclePhysicDampComp { get; private set; } = null!;
    public VehicleStatusComp VehicleStatusComp { get; private set; } = null!;
    public VehicleAppearanceComp VehicleAppearanceComp { get; private set; } = null!;
    public VehicleHonkingComp VehicleHonkingComp { get; private set; } = null!;
    public VehicleNetTransformComp VehicleNetTransformComp { get; private set; } = null!;
    public VehicleCollisionHandlerComp VehicleCollisionHandlerComp { get; private set; } = null!;
    public VehicleSeatComp SeatComp { get; private set; } = null!;
    public ExplosionComp ExplosionComp { get; private set; } = null!;
    public VehicleMemberRescueTransferPointComp VehicleMemberRescueTransferPointComp { get; private set; } = null!;
    public VehicleVFXComp VehicleVFXComp { get; private set; } = null!;
    public VehicleWakeComp VehicleWakeComp { get; private set; } = null!;
    public VehicleEngineComp VehicleEngineComp { get; private set; } = null!;
    public VehicleStuntComp VehicleStuntComp { get; private set; } = null!;
    public VehicleMonitorComp VehicleMonitorComp { get; private set; } = null!;
    public VehicleDisfeatureComp DisfeatureComp { get; private set; } = null!;

    /// <summary>Sets of colours from which one is chosen. Set in the template.</summary>
    public List<ColorList> VehicleColorLists { get; set; } = [];

    public VehicleData? Data { get; private set; }

    public VehicleMonoConfigHolder VehiclePrefabConfig { get; private set; } = null!;

    public RigidBody rb { get; private set; } = null!;

    /// <summary>The steering wheel that the driver holds; null if there is none.</summary>
    public Transform? SteeringWheel => VehiclePrefabConfig.CarConfigHolder?.steeringWheelModel ?? Get<BoatConfigHolder>()?.SteeringWheel;

    /// <summary>The solid colliders of the body.</summary>
    public List<Collider> vehicleCollider { get; } = [];

    public BoxCollider? CoverCollider { get; private set; }

    /// <summary>Row of the table VehicleBase.</summary>
    public int vehicleConfigId { get; set; }

    public VehicleBase VehicleConfig => ConfigLoader.VehicleBaseMap[vehicleConfigId];

    /// <summary>Speed in kilometres per hour.</summary>
    public float speed { get; set; }

    public float CurrentHealth { get; private set; }

    /// <summary>True until <see cref="VehicleManager"/> has added the vehicle.</summary>
    public bool IsFake { get; set; } = true;

    /// <summary>True while another component sets the position instead of the server's record.</summary>
    public bool ExternalDisableNetTransform { get; set; }

    public bool lowBeamHeadLightsOn { get; set; }

    public bool highBeamHeadLightsOn { get; set; }

    /// <summary>True if the vehicle belongs to the local player.</summary>
    public bool IsOwn => Data?.VehicleOwner is { OwnerId: not 0 and var owner } && owner == DataManager.Player?.BaseInfo?.RoleId;

    /// <summary>Null if there is no driver, or if the vehicle hasn't been initialised yet.</summary>
    public Controller? Driver => SeatComp?.Driver;

    public Seat[] seats => VehiclePrefabConfig.seats;

    /// <summary>Places for boarding, one per seat. Index 0 belongs to the driver.</summary>
    public Transform[] vehicleEnterPoints => VehiclePrefabConfig.vehicleEnterPoints;

    int IFilmedVehicle.ConfigId => vehicleConfigId;

    float IFilmedVehicle.Speed => speed;

    Vector3 IFilmedVehicle.Velocity => rb.Velocity;

    bool IFilmedVehicle.IsForwardMove => VehicleEngineComp.IsForwardMove();

    float IFilmedVehicle.Yaw => VehicleEngineComp.GetVehicleRotator().WorldAngles.Y;

    public VehicleKind Kind => VehicleKind.Of(VehiclePrefabConfig.vehicleType);

    public bool IsCarVehicle() => VehiclePrefabConfig.vehicleType == VehicleType.Car;

    /// <summary>Returns true if any player drives the vehicle, on this client or another.</summary>
    public bool IsPlayerCar() => Driver is { EntityType: EntityType.Player or EntityType.Ped };

    public bool IsPlayerInVehicle() => PlayerManager.Controller.Alive() is { } player && SeatComp.IsEntityAMemberOfVehicle(player);

    /// <summary>Sounds the horn briefly, at most once every 10 seconds.</summary>
    public void PlayHornSound()
    {
        const double rest = 10;
        if (Time.UnscaledNow - hornedAt < rest || !ConfigLoader.AudioVehicleMap.TryGetValue(vehicleConfigId, out var sounds))
            return;
        hornedAt = Time.UnscaledNow;
        Honk().Forget();

        async Task Honk()
        {
            AudioManager.Play3DAudioAt(sounds.hornSound, Object);
            await Frame.Delay(0.5 + 1.5 * Random.Shared.NextDouble());
            if (!IsDestroyed)
                AudioManager.Play3DAudioAt(sounds.hornSoundStop, Object);
        }
    }

    /// <summary>Called once, when the vehicle is destroyed.</summary>
    public void OnVehicleDestroyed() => VehicleEngineComp.OnVehicleDestroyed();

    void ICollisionReceiver.OnCollisionEnter(in Contact contact)
    {
        VehicleCollisionHandlerComp?.CustomCollisionEnter(contact);
        if (contact.Other.Alive()?.Object.GetInParents<FSCHandler>() is { } script)
            script.OnCollisionMessage(this, contact);
    }

    void ICollisionReceiver.OnCollisionStay(in Contact contact) => VehicleCollisionHandlerComp?.CustomCollisionStay(contact);

    void ICollisionReceiver.OnCollisionExit(Collider own, Collider other) => VehicleCollisionHandlerComp?.CustomCollisionExit(own, other);

    protected override void OnCreate()
    {
        VehiclePrefabConfig = Get<VehicleMonoConfigHolder>()!;
        rb = Get<RigidBody>()!;
        CoverCollider = Transform.Find("Cover")?.Object.Get<BoxCollider>();
        Object.GetAllInChildren(vehicleCollider, includeInactive: true);
        Object.GetOrAdd<Engine.Drawing.PerObjShadowRenderingController>();
        marker = Object.GetOrAdd<CarMarker>();
        vehicleCollider.RemoveAll(static collider => collider.IsTrigger || collider is not (BoxCollider or MeshCollider));
    }

    protected override async Task OnInit(BaseData data)
    {
        Data = data as VehicleData;
        SetNetId(data.EntityId);
        await base.OnInit(data);
        StandOnGround();
        VehicleInputsComp = this.AddComp<VehicleInputsComp>()!;
        VehiclePhysicDampComp = this.AddComp<VehiclePhysicDampComp>()!;
        VehicleStatusComp = this.AddComp<VehicleStatusComp>()!;
        VehicleAppearanceComp = this.AddComp<VehicleAppearanceComp>()!;
        VehicleHonkingComp = this.AddComp<VehicleHonkingComp>()!;
        VehicleNetTransformComp = this.AddComp<VehicleNetTransformComp>()!;
        VehicleCollisionHandlerComp = this.AddComp<VehicleCollisionHandlerComp>()!;
        SeatComp = this.AddComp<VehicleSeatComp>()!;
        ExplosionComp = this.AddComp<ExplosionComp>()!;
        VehicleMemberRescueTransferPointComp = this.AddComp<VehicleMemberRescueTransferPointComp>()!;
        VehicleVFXComp = this.AddComp<VehicleVFXComp>()!;
        VehicleWakeComp = this.AddComp<VehicleWakeComp>()!;
        VehicleEngineComp = this.AddComp<VehicleEngineComp>()!;
        VehicleStuntComp = this.AddComp<VehicleStuntComp>()!;
        VehicleMonitorComp = this.AddComp<VehicleMonitorComp>()!;
        DisfeatureComp = this.AddComp<VehicleDisfeatureComp>()!;
        if (VehiclePrefabConfig.CargoAttachmentPoint != null)
            this.AddComp<VehicleGoodComp>();
        if (Data?.VehicleOwner is { OwnerId: not 0 })
            this.AddComp<VehicleAppendixComp>();
        if (Data != null)
            VehicleAppearanceComp.SetPartStrengthByNetData(Data, isInit: true);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (Data?.NetProxyInfo is { HostEntity: not 0 } && IsCarVehicle() && this.GetComp<VehicleAIComp>() == null)
            this.AddComp<VehicleAIComp>();
        VehicleInputsComp.OnUpdate();
        if (Data != null)
        {
            VehicleStatusComp.OnUpdate(Data);
            SeatComp.SyncVehicleSeatFromUpdateData(Data);
        }
        CurrentHealth = VehicleStatusComp.VehicleCurrentHP;
        VehicleAppearanceComp.OnUpdate();
        VehicleVFXComp.OnUpdate();
        VehicleWakeComp.OnUpdate();
        VehicleHonkingComp.OnUpdate();
        marker.Faction = Driver is { EntityType: EntityType.Player } ? FactionType.Player : FactionType.City;
        if (IsOwn)
            EventManager.SendEvent<Vector3?>(VehicleEvents.OwnVehicleWaits,
                CurrentHealth <= 0 || IsPlayerInVehicle() ? null : Transform.Position);
    }

    /// <summary>
    /// Places the vehicle on the ground, because new records lie slightly above it. Vehicles that have fallen on their side stay as they
    /// are.
    /// </summary>
    void StandOnGround()
    {
        if (Kind.Floats || Transform.Up.Y < 0.7f
            || !PhysicsWorld.Ray(Transform.Position + Vector3.UnitY * GroundProbe, -Vector3.UnitY, out var hit,
            2 * GroundProbe, VehicleManager.GroundLayers, TriggerRule.Ignore, except: rb))
            return;
        var right = Vector3.Normalize(Vector3.Cross(hit.Normal, Transform.Forward));
        Transform.SetPose(hit.Point, Angles.Looking(Vector3.Cross(right, hit.Normal), hit.Normal));
    }
}
