using System.Numerics;
using Engine;
using Engine.Physics;
using Veyra.Framework.Lib;
using Veyra.Gameplay.Lib;
using Veyra.NetModule;
using Veyra.Runtime.Tavro;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Lets the server knock the local player back: he flies as a body, and walks again where he comes to the ground.
[StandIn("movement along the traces of abilities")]
public sealed class MoveToComp : Comp, IUpdate
{
    const float ForceFactor = 30;

    /// Real seconds before a landing counts, and after it before he can be knocked back again.
    const double ShortestFlight = 1, Rest = 2;

    /// From a little above his soles, which sink in a little where he comes to lie.
    const float ProbeLift = 0.1f, GroundProbe = 0.15f;

    PlayerController _owner = null!;
    MovementInfoData? listened;
    double startedAt;
    double landedAt = double.MinValue;

    public bool IsMoving { get; private set; }

    public void OnUpdate(float dt)
    {
        if (listened == null && _owner.BaseData?.MovementInfoData is { } record)
        {
            listened = record;
            record.Listen<MovementInfoData>(DataSignalType.MovementInfoChanged, OnMovementInfoChanged);
            OnMovementInfoChanged(record);
        }
        if (IsMoving && Time.UnscaledNow - startedAt > ShortestFlight
            && PhysicsWorld.Ray(_owner.Transform.Position + Vector3.UnitY * ProbeLift, -Vector3.UnitY, out _, GroundProbe, Layers.All & ~(1 << _owner.Object.Layer), TriggerRule.Ignore))
            Land();
    }

    protected override void OnAdd(ICompOwner owner) => _owner = (PlayerController)owner;

    protected override void OnClear()
    {
        listened?.UnListen<MovementInfoData>(DataSignalType.MovementInfoChanged, OnMovementInfoChanged);
        (listened, IsMoving, landedAt) = (null, false, double.MinValue);
    }

    void OnMovementInfoChanged(MovementInfoData record)
    {
        if (IsMoving || record.Model != TraceModel.Knockback || record.ControlEntity != _owner.NetId || record.KnockbackModelData is not { } knock
            || Time.UnscaledNow - landedAt < Rest)
            return;
        (IsMoving, startedAt) = (true, Time.UnscaledNow);
        TavroManager.UnregisterCharacterMotor(_owner.Motor);
        var body = _owner.Object.GetOrAdd<RigidBody>();
        (body.IsKinematic, body.UsesGravity, body.KeepsUpright) = (false, true, true);
        body.AddForce(knock.Force * ForceFactor);
    }

    void Land()
    {
        (IsMoving, landedAt) = (false, Time.UnscaledNow);
        var body = _owner.Object.Get<RigidBody>()!;
        (body.IsKinematic, body.UsesGravity) = (true, false);
        _owner.Motor.SetPosition(_owner.Transform.Position);
        TavroManager.RegisterCharacterMotor(_owner.Motor);
        NetCmd.ControlMoveEvent(new ControlMoveEvent { Entity = _owner.NetId, Event = MoveEvent.Reach });
    }
}
