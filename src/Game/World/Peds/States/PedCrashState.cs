using System.Numerics;
using Engine.Physics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>
/// Another player was knocked over, lies on the ground and gets up. Shown with an animation, since the ragdoll only runs on that player's
/// client.
/// </summary>
public class PedCrashState : PedStateBase
{
    /// <summary>Layers that the body can lie on.</summary>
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

    /// <summary>
    /// Until the player gets up, the record is one metre below the hips. Moves the body so that its hips match, and keeps it above the
    /// ground.
    /// </summary>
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
