using Engine.Physics;
using Veyra.Protocol;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Vehicles;

/// <summary>A car door that opens, closes and can break off. Its window is its first child.</summary>
public sealed class CarDoor : BaseBreakableVehiclePart
{
    /// <summary>Seconds after which an opened door swings freely.</summary>
    const float OpenSeconds = 2;

    /// <summary>Seconds after which a closing door is forced shut.</summary>
    const float CloseSeconds = 3;

    /// <summary>Average distance in metres from the hinge at which a push acts.</summary>
    const float Lever = 0.7f;

    public enum DoorPosition { FL, FR, RL, RR }

    /// <summary>Position of the door. Doors on the right open to the other side.</summary>
    public DoorPosition openDirection;

    /// <summary>Largest angle in degrees to which the door opens.</summary>
    public float Max_Open = 70;
    public float springValue = 50, damperValue = 8;

    public bool lockDoorWhenClosed = true;

    /// <summary>Angle in degrees within which the door counts as shut.</summary>
    public float autoLockAngle = 2;

    Collider? doorCollider, glassCollider;
    Quaternion shut;
    Swing swing;
    bool isUnlocked, isSprung, isArmed, isOpening, sendsClose;
    float target, shownAngle, solidAngle;
    double settlesAt = double.MaxValue, shutsAt = double.MaxValue;
    ulong closer;

    public Vehicle? parentVehicle { get; set; }

    public Seat? RelativeSeat { get; set; }

    public bool IsDoorBreak { get; private set; }

    /// <summary>State of the door in the server's record.</summary>
    public VehicleDoorStatus VehicleDoorStatus
    {
        get
        {
            var data =
                parentVehicle?.Data ?? throw new InvalidOperationException($"Vehicle: {parentVehicle?.NetId} car door status is null");
            return data.VehicleStatus?.DoorList is { } doors && Index < doors.Count ? doors[Index].Status : VehicleDoorStatus.Close;
        }
    }

    int Index => RelativeSeat?.seatIndex ?? 0;

    float Side => openDirection is DoorPosition.FR or DoorPosition.RR ? -1 : 1;

    protected override void Awake()
    {
        doorCollider = Get<Collider>();
        glassCollider = Transform.Children.Count > 0 ? Transform.Children[0].Get<Collider>() : null;
        shut = Transform.LocalRotation;
        TurnColliders(false);
        IsEnabled = false;
    }

    public void OpenDoor(ulong whoOpenDoor, bool shouldSendReq)
    {
        if (IsDoorBreak)
            return;
        if (!isUnlocked && shouldSendReq)
            VehicleManager.VehicleRPC.OpenVehicleDoor(whoOpenDoor, parentVehicle!.NetId, Index);
        IsEnabled = isUnlocked = isSprung = true;
        isArmed = false;
        TurnColliders(false);
        target = Side * Max_Open;
        settlesAt = Time.Now + OpenSeconds;
        shutsAt = double.MaxValue;
        if (!isOpening)
            AudioManager.PlayOpenDoorSound(parentVehicle!.vehicleConfigId, Object);
        isOpening = true;
    }

    public void CloseDoor(ulong whoCloseDoor, bool shouldSendReq)
    {
        if (!isUnlocked || IsDoorBreak)
            return;
        TurnColliders(false);
        isSprung = isArmed = true;
        target = 0;
        (closer, sendsClose) = (whoCloseDoor, shouldSendReq);
        settlesAt = double.MaxValue;
        shutsAt = Time.Now + CloseSeconds;
    }

    /// <summary>Lets the door swing freely.</summary>
    public void UnLockDoor()
    {
        if (!isUnlocked)
            return;
        isSprung = isArmed = false;
    }

    /// <summary>Breaks the door off.</summary>
    public void BreakDoor()
    {
        if (IsDoorBreak)
            return;
        ComeOff(atOnce: false);
        strength = 0;
        Report();
    }

    /// <summary>Lets players pass through the door, or makes it solid again if <paramref name="canCollide"/> is set.</summary>
    public void SetDoorCannotCollidePlayer(bool canCollide)
    {
        foreach (var collider in new[] { doorCollider, glassCollider })
            if (collider != null)
                collider.IsTrigger = !canCollide;
    }

    /// <summary>Reduces the door's strength after a hit on the vehicle, and reports it to the server.</summary>
    public void OnCollision(float impulse)
    {
        if (!Weaken(impulse))
            return;
        ShowWear();
        Report();
    }

    public override void OnRepair()
    {
        PutBack();
        IsDoorBreak = isUnlocked = isSprung = isArmed = isOpening = false;
        settlesAt = shutsAt = double.MaxValue;
        swing = default;
        shownAngle = 0;
        Transform.LocalRotation = shut;
        TurnColliders(false);
        ShowWear();
        IsEnabled = false;
    }

    /// <summary>Updates the door after the server has set its strength.</summary>
    public void CheckStrength(bool deactivateImmediately)
    {
        ShowWear();
        if (strength == 0 && !IsDoorBreak)
            ComeOff(deactivateImmediately);
    }

    protected override void Update()
    {
        if (LieAbout() || !isUnlocked || parentVehicle.Alive() is not { } vehicle)
            return;
        var push = Push(vehicle, Time.Delta);
        // Only the push across the door moves it. An accelerating car shuts its open doors.
        var (sin, cos) = MathF.SinCos(swing.Angle * Angles.ToRadians);
        var across = (push.X * -cos + push.Z * sin) / Lever * Angles.ToDegrees;
        var (lowest, highest) = Side > 0 ? (0f, Max_Open) : (-Max_Open, 0f);
        swing.Step(Time.Delta, isSprung ? 0 : across, isSprung ? springValue : 0, target, isSprung ? damperValue : 1, lowest, highest);
        if (swing.Angle != shownAngle)
            Transform.LocalRotation = shut * Angles.ToRotation(new Vector3(0, shownAngle = swing.Angle, 0));
        if (Time.Now >= settlesAt)
            Settle();
        if (MathF.Abs(solidAngle - swing.Angle) > 5 && doorCollider is { IsEnabled: true })
            Solidify();
        if (isArmed && lockDoorWhenClosed && MathF.Abs(swing.Angle) < autoLockAngle)
            Lock();
        else if (Time.Now >= shutsAt)
            Lock();
    }

    void Settle()
    {
        settlesAt = double.MaxValue;
        isSprung = isOpening = false;
        isArmed = true;
        TurnColliders(true);
        solidAngle = swing.Angle;
    }

    /// <summary>Updates the colliders, which belong to the vehicle's rigid body, to the door's angle.</summary>
    void Solidify()
    {
        solidAngle = swing.Angle;
        doorCollider?.Refresh();
        glassCollider?.Refresh();
    }

    void Lock()
    {
        isUnlocked = isSprung = isArmed = isOpening = false;
        settlesAt = shutsAt = double.MaxValue;
        swing = default;
        shownAngle = 0;
        Transform.LocalRotation = shut;
        TurnColliders(false);
        IsEnabled = false;
        var isOurs = parentVehicle!.VehicleNetTransformComp.MarkerState
            is VehicleNetMarkerState.Player or VehicleNetMarkerState.LocalNpc or VehicleNetMarkerState.LocalNoDriver;
        if (sendsClose || isOurs)
            VehicleManager.VehicleRPC.CloseVehicleDoor(sendsClose ? closer : 0, parentVehicle.NetId, Index);
        sendsClose = false;
        AudioManager.PlayCloseDoorSound(parentVehicle.vehicleConfigId, Object);
    }

    void ComeOff(bool atOnce)
    {
        IsDoorBreak = true;
        isUnlocked = false;
        Fall(doorCollider, atOnce);
    }

    void TurnColliders(bool on)
    {
        if (doorCollider != null)
            doorCollider.IsEnabled = on;
        if (glassCollider != null)
            glassCollider.IsEnabled = on;
    }
}
