using Engine.Physics;
using Veyra.Config;
using Quaternion = System.Numerics.Quaternion;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Vehicles;

/// <summary>Base of vehicle parts that can be damaged and fall off. The server keeps their strength.</summary>
public abstract class BaseBreakableVehiclePart : Behaviour
{
    /// <summary>Mass of a fallen part in kilograms.</summary>
    const float FallenMass = 20;

    /// <summary>Seconds for which a fallen part lies on the ground.</summary>
    const float FallenSeconds = 5;

    /// <summary>Loss of strength per unit of a hit's impulse.</summary>
    private protected const float Wear = 5;

    public ConfigEnum.VehiclePartsTypes partType;
    public float strength = 100;

    /// <summary>Model of the intact part.</summary>
    public SceneObject? healthyPart;

    /// <summary>Model of the damaged part.</summary>
    public SceneObject? damagedPart;

    public bool isBreakable = true;

    /// <summary>Strength below which the damage is visible.</summary>
    public int showDamagePoint = 79;

    Transform? holder;
    (Vector3 Position, Quaternion Rotation) place;
    Vector3 velocityBefore;
    float secondsLeft;

    /// <summary>Row of the table VehiclePart. A part with the value 0 can't be damaged.</summary>
    public int detachablePartId { get; set; } = -1;

    public Vehicle? OwnerVehicle => field ??= Object.GetInParents<Vehicle>();

    /// <summary>True also if the vehicle has been destroyed since.</summary>
    protected bool HasFallen => holder is not null;

    public int AcquireStatus() => (int)strength;

    /// <summary>Sets the strength that the server reports. If it has risen to its maximum, the part has been repaired.</summary>
    public void SetStatus(int status)
    {
        var isMended = strength < status && ConfigLoader.VehiclePartMap.TryGetValue(detachablePartId, out var row) && status == row.maxHp;
        strength = status;
        if (isMended)
            OnRepair();
    }

    public abstract void OnRepair();

    /// <summary>Applies a hit on the client that moves the vehicle. Returns false if the part can't be damaged.</summary>
    protected bool Weaken(float impulse)
    {
        if (HasFallen || !isBreakable || detachablePartId == 0 || OwnerVehicle.Alive() is not { } vehicle
            || vehicle.VehicleNetTransformComp.IsProxy())
            return false;
        strength = Math.Max(0, strength - Wear * impulse);
        return true;
    }

    protected void Report() => OwnerVehicle?.VehicleAppearanceComp.UpdateDetachablePartsStatus(detachablePartId, AcquireStatus());

    protected void ShowWear()
    {
        var isDented = strength < showDamagePoint && damagedPart != null;
        if (strength < showDamagePoint && OwnerVehicle?.VehicleAppearanceComp is { } looks)
            looks.IsDamaged = true;
        Show(healthyPart, !isDented);
        Show(damagedPart, isDented);

        static void Show(SceneObject? part, bool isShown)
        {
            if (part != null)
                part.IsActive = isShown;
        }
    }

    /// <summary>
    /// Returns the vehicle's deceleration in its local space, in metres per second squared, at most 40. It moves loose parts.
    /// </summary>
    protected Vector3 Push(Vehicle vehicle, float dt)
    {
        var velocity = vehicle.rb.Velocity;
        var push = (velocityBefore - velocity) / Math.Max(dt, 0.001f);
        velocityBefore = velocity;
        return vehicle.Transform.DirectionToLocal(push.Length() > 40 ? Vector3.Normalize(push) * 40 : push);
    }

    /// <summary>
    /// Detaches the part, which lies on the ground for a while. With <paramref name="atOnce"/> it disappears without a fall, because it was
    /// lost earlier.
    /// </summary>
    protected void Fall(Collider? solid, bool atOnce)
    {
        if (HasFallen)
            return;
        var vehicle = OwnerVehicle;
        holder = Transform.Parent;
        place = (Transform.LocalPosition, Transform.LocalRotation);
        if (atOnce || vehicle == null || !Object.IsActiveInTree)
        {
            Object.IsActive = false;
            return;
        }
        var velocity = vehicle.rb.VelocityAt(Transform.Position);
        Transform.SetParent(null);
        if (solid != null)
        {
            solid.IsTrigger = false;
            solid.IsEnabled = true;
        }
        var body = Object.Add<RigidBody>();
        body.Mass = FallenMass;
        body.ExcludedLayers = 1 << vehicle.Object.Layer;
        body.Velocity = velocity + vehicle.Transform.DirectionToWorld(new Vector3(MathF.Sign(place.Position.X), 1.5f, 0));
        body.AngularVelocity = vehicle.Transform.DirectionToWorld(new Vector3(2, 1, 3));
        secondsLeft = FallenSeconds;
        IsEnabled = true;
    }

    /// <summary>Updates a fallen part. Returns false if the part is still on the vehicle.</summary>
    protected bool LieAbout()
    {
        if (!HasFallen)
            return false;
        if ((secondsLeft -= Time.Delta) > 0)
            return true;
        Object.Get<RigidBody>()?.DestroyNow();
        if (holder.Alive() == null)
        {
            Object.Destroy();
            return true;
        }
        // The hidden part stays with the vehicle, for a later repair.
        Object.IsActive = false;
        Transform.SetParent(holder);
        return true;
    }

    /// <summary>Puts the part back in its place.</summary>
    protected void PutBack()
    {
        if (holder.Alive() is { } parent)
        {
            Object.Get<RigidBody>()?.DestroyNow();
            Transform.SetParent(parent);
            Transform.SetLocalPose(place.Position, place.Rotation);
        }
        holder = null;
        Object.IsActive = true;
    }
}
