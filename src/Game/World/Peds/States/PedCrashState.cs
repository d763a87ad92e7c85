using System.Numerics;
using Engine.Physics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// He was thrown down, lies, and gets up. How he tumbles only his own game knows.
public class PedCrashState : PedStateBase
{
    /// What carries him.
    static readonly int ground = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks");

    Transform? hips;
    bool isGettingUp;

    public override bool IsOnGround => isGettingUp;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        isGettingUp = false;
        hips = Animation.LayerPlayer.Bone("Hips");
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, false);
        Animation.SetBodyIKWeight(0);
        Animation.PlayFromStart(DeadState.Clip);
    }

    public override void UpdateSubState(int subStateId)
    {
        isGettingUp = subStateId == (int)RagdollState.SubState.GetUp;
        if (isGettingUp)
            Animation.PlayFromStart(Key.GetUpBack);
    }

    /// Until he gets up his record is a metre below his hips, and they are that high: on the ground, or on what has hit him.
    public override void OnUpdate(float deltaTime)
    {
        var place = Owner.Transform.Position;
        if (!isGettingUp && hips != null)
            Owner.Transform.Position = place += Vector3.UnitY * (1 - (hips.Position.Y - place.Y));
        if (!isGettingUp && PhysicsWorld.Ray(place + Vector3.UnitY * 1.3f, -Vector3.UnitY, out var hit, 3, ground, TriggerRule.Ignore)
            && hit.Point.Y > place.Y)
            Owner.Transform.Position = place with { Y = hit.Point.Y };
    }

    public override void OnExit()
    {
        Animation.SetBodyIKWeight(1);
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, true);
    }
}
