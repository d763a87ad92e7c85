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
    const string Thrown = "Animation/Transitions/Player/Thrown.asset";

    /// <summary>Layers that the body can lie on.</summary>
    static readonly int ground = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks");

    /// <summary>Least height in metres of the hips above the ground.</summary>
    const float Lying = 0.13f;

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
        Animation.PlayFromStart(Thrown);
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
        if (isGettingUp || hips == null)
            return;
        var place = Owner.Transform.Position;
        var height = hips.Position.Y - place.Y;
        place.Y += 1 - height;
        if (PhysicsWorld.Ray(place + Vector3.UnitY * (height + 0.3f), -Vector3.UnitY, out var hit, 3, ground, TriggerRule.Ignore))
            place.Y = MathF.Max(place.Y, hit.Point.Y + Lying - height);
        Owner.Transform.Position = place;
    }

    public override void OnExit()
    {
        Animation.SetBodyIKWeight(1);
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, true);
    }
}
