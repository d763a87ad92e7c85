using System.Numerics;
using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>
/// Knocks the local player back when the server demands it. The player flies as a rigid body until landing, or until something else moves
/// the player, such as a teleport, a vehicle or water.
/// </summary>
public sealed class MoveToComp : Comp, IUpdate
{
    /// <summary>Factor for the server's force, which is given for each kilogram of the player.</summary>
    const float ForceFactor = 30;

    /// <summary>Mass in kilograms during the flight. A light body would be carried along by doors and wheels of an exploding car.</summary>
    const float Mass = 75;

    /// <summary>Seconds of real time before a landing is recognised.</summary>
    const double ShortestFlight = 1;

    /// <summary>Seconds of real time after a landing before the next knockback.</summary>
    const double Rest = 2;

    /// <summary>Height in metres above the feet at which the search for the ground starts.</summary>
    const float ProbeLift = 0.1f;

    /// <summary>Length in metres of the ray that searches for the ground.</summary>
    const float GroundProbe = 0.15f;

    /// <summary>Speed in metres per second below which the player has landed somewhere without ground under the feet.</summary>
    const float Still = 0.1f;

    PlayerController owner = null!;
    MovementInfoData? listened;

    /// <summary>Position of the motor, which follows the body during the flight.</summary>
    Vector3 place;
    double startedAt;
    double landedAt = double.MinValue;

    public bool IsMoving { get; private set; }

    public void OnUpdate(float dt)
    {
        if (listened == null && owner.BaseData?.MovementInfoData is { } record)
        {
            listened = record;
            record.Listen<MovementInfoData>(DataSignalType.MovementInfoChanged, OnMovementInfoChanged);
            OnMovementInfoChanged(record);
        }
        if (!IsMoving)
            return;
        if (owner.Motor.TransientPosition != place || !CanFly || HasLanded)
            Land();
        else
            owner.Motor.SetPosition(place = owner.Transform.Position, bypassInterpolation: false);
    }

    /// <summary>False also during a teleport, which has switched the motor off.</summary>
    bool CanFly => owner.Motor.IsEnabled && owner.FsmComp.CurrentState is PlayerShovedState or MoveState;

    bool HasLanded => Time.UnscaledNow - startedAt > ShortestFlight
        && (owner.Object.Get<RigidBody>()!.Velocity.LengthSquared() < Still * Still
            || PhysicsWorld.Ray(owner.Transform.Position + Vector3.UnitY * ProbeLift, -Vector3.UnitY, out _, GroundProbe,
                Layers.All & ~(1 << owner.Object.Layer), TriggerRule.Ignore));

    protected override void OnAdd(ICompOwner owner) => this.owner = (PlayerController)owner;

    protected override void OnClear()
    {
        listened?.UnListen<MovementInfoData>(DataSignalType.MovementInfoChanged, OnMovementInfoChanged);
        listened = null;
        IsMoving = false;
        landedAt = double.MinValue;
    }

    void OnMovementInfoChanged(MovementInfoData record)
    {
        if (IsMoving || record.Model != TraceModel.Knockback || record.ControlEntity != owner.NetId
            || record.KnockbackModelData is not { } knock
            || Time.UnscaledNow - landedAt < Rest)
            return;
        // Shows the push, which itself comes from the rigid body.
        owner.MeleeComp.BeShoved(owner.Transform.Position - knock.Force, metres: 0);
        if (!CanFly)
            return;
        IsMoving = true;
        startedAt = Time.UnscaledNow;
        place = owner.Motor.TransientPosition;
        TavroManager.UnregisterCharacterMotor(owner.Motor);
        var body = owner.Object.GetOrAdd<RigidBody>();
        body.IsKinematic = false;
        body.UsesGravity = true;
        body.KeepsUpright = true;
        // A body that turns would roll along kerbs and other edges like a wheel.
        body.AngularDrag = float.MaxValue;
        body.Mass = Mass;
        body.AddForce(knock.Force * (ForceFactor * Mass));
    }

    void Land()
    {
        IsMoving = false;
        landedAt = Time.UnscaledNow;
        var body = owner.Object.Get<RigidBody>()!;
        body.IsKinematic = true;
        body.UsesGravity = false;
        owner.Motor.SetPosition(owner.Transform.Position);
        // A teleport has switched the motor off, and registers it itself.
        if (owner.Motor.IsEnabled)
            TavroManager.RegisterCharacterMotor(owner.Motor);
        NetCmd.ControlMoveEvent(new ControlMoveEvent { Entity = owner.NetId, Event = MoveEvent.Reach });
    }
}
