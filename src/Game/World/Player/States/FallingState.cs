using System.Numerics;
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>
/// The player falls without having jumped. After too long a fall the player has left the map, and the server sends them to a respawn point.
/// </summary>
public sealed class FallingState : PlayerStateBase
{
    /// <summary>Share of the horizontal speed that remains after each physics step.</summary>
    const float AirFriction = 0.05f;

    const float GravityFriction = 2.6f;

    /// <summary>Height in metres above which a long fall is logged as an error of the map.</summary>
    const float HighLandHeight = 8;

    /// <summary>Seconds after which the player is sent to a respawn point.</summary>
    const float TimeToTeleport = 6;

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
        // While a teleport holds the player in the air, the new place may take long to load.
        if (Owner.Motor.IsEnabled)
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
        // On a slope that is too steep to stand on, the player slides down sideways.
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
            // Teleports the player even if they have found ground meanwhile, because the server has already moved them.
            await SceneManager.Prepare(place.ToVec3());
            if (Owner.Alive() == null)
                return;
            Owner.Motor.SetPositionAndRotation(place.ToVec3(), there.Rotate.ToQuaternion());
            NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place });
            States.ChangeState<MoveState>();
        }
        finally
        {
            // If the player is still falling, another request follows later.
            isAsking = false;
            timeFromActive = 0;
        }
    }

    static string Write(Vector3 place) => FormattableString.Invariant($"({place.X:0.0},{place.Y:0.0},{place.Z:0.0})");
}
