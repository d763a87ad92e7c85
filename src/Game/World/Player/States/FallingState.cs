using System.Numerics;
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// In the air without having jumped. Who falls for too long has left the world, and the server says where he comes back to it.
public sealed class FallingState : PlayerStateBase
{
    /// Share of the speed across the ground that is left after each physics step.
    const float AirFriction = 0.05f;

    const float GravityFriction = 2.6f;
    const float HighLandHeight = 8, TimeToTeleport = 6;

    float startHeight;
    float timeFromActive;
    bool isAsking;

    public override void OnEnter()
    {
        startHeight = Owner.Transform.Position.Y;
        timeFromActive = 0;
        Animation.SetBodyIKWeight(0);
        Animation.Play(Key.Falling);
    }

    public override void OnUpdate(float deltaTime)
    {
        timeFromActive += deltaTime;
        if (timeFromActive > TimeToTeleport && !isAsking)
        {
            if (Math.Abs(Owner.Transform.Position.Y - startHeight) > HighLandHeight)
                MLog.Error?.Log(LogModule.Player + "FallingState OnUpdate: 掉落到地底下 Position:" + Write(Owner.Transform.Position));
            ResetPosition().Forget();
        }
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (Owner.Motor.GroundingStatus.IsStableOnGround)
            StandAgain();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            return;
        var fall = velocity.Y + comp.Gravity.Y * GravityFriction * deltaTime;
        // On ground that is too steep to stand on, sliding aside is all that leads down.
        velocity = Owner.Motor.GroundingStatus.FoundAnyGround ? velocity with { Y = fall }
            : new Vector3(velocity.X * AirFriction, fall, velocity.Z * AirFriction);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Owner.GunFightComp.IsFighting)
            rotation = TurnToAim(comp, rotation, deltaTime);
        else if (Push > 0.01f && Input.CanInput)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 0.5f);
    }

    async Task ResetPosition()
    {
        isAsking = true;
        try
        {
            var answer = await NetCmd.TeleportToNearestRebornPoint(new TeleportToNearestRebornPointReq());
            if (Owner.Alive() == null || !answer.IsOk() || answer.Data.PlayerInfo?.Transform is not { Position: { } place } there)
                return;
            // For everybody else he is there already, even if he has found ground meanwhile.
            await SceneManager.Prepare(place.ToVec3());
            if (Owner.Alive() == null)
                return;
            Owner.Motor.SetPositionAndRotation(place.ToVec3(), there.Rotate.ToQuaternion());
            NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place });
            States.ChangeState<MoveState>();
        }
        finally
        {
            // Who still falls asks again after another while.
            isAsking = false;
            timeFromActive = 0;
        }
    }

    static string Write(Vector3 place) => FormattableString.Invariant($"({place.X:0.0},{place.Y:0.0},{place.Z:0.0})");
}
