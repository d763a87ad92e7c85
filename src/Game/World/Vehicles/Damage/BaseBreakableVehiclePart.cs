using Engine.Physics;
using Veyra.Config;
using Quaternion = System.Numerics.Quaternion;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Vehicles;

/// A part of a vehicle with a strength of its own, which the server keeps. In the end it falls off.
public abstract class BaseBreakableVehiclePart : Behaviour
{
    /// Kilograms, and how long a fallen part lies about.
    const float FallenMass = 20, FallenSeconds = 5;

    /// Strength that a hit takes for each unit of its impulse.
    private protected const float Wear = 5;

    public ConfigEnum.VehiclePartsTypes partType;
    public float strength = 100;

    /// What one sees of it, whole and dented.
    public SceneObject? healthyPart, damagedPart;

    public bool isBreakable = true;

    /// Below it the dents show.
    public int showDamagePoint = 79;

    Transform? holder;
    (Vector3 Position, Quaternion Rotation) place;
    Vector3 velocityBefore;
    float secondsLeft;

    /// Its row in the table VehiclePart. 0 is never hit.
    public int detachablePartId { get; set; } = -1;

    public Vehicle? OwnerVehicle => field ??= Object.GetInParents<Vehicle>();

    protected bool HasFallen => holder != null;

    public int AcquireStatus() => (int)strength;

    /// As the server says. With its full strength again, it was mended.
    public void SetStatus(int status)
    {
        var isMended = strength < status && ConfigLoader.VehiclePartMap.TryGetValue(detachablePartId, out var row) && status == row.maxHp;
        strength = status;
        if (isMended)
            OnRepair();
    }

    public abstract void OnRepair();

    /// A hit that this client judges. True when it took something.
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

    /// How the vehicle pushes what hangs on it, in its own directions: metres a second, each second.
    protected Vector3 Push(Vehicle vehicle, float dt)
    {
        var velocity = vehicle.rb.Velocity;
        var push = (velocityBefore - velocity) / Math.Max(dt, 0.001f);
        velocityBefore = velocity;
        return vehicle.Transform.DirectionToLocal(push.Length() > 40 ? Vector3.Normalize(push) * 40 : push);
    }

    /// Leaves the vehicle and lies about for a while. At once: it was gone before anybody looked.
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

    /// False while it hangs on the vehicle.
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
        // Out of sight, it goes with the vehicle.
        Object.IsActive = false;
        Transform.SetParent(holder);
        return true;
    }

    /// Back in its place.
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
