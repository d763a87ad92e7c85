using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Player;

/// <summary>Base of all states of the local player.</summary>
public abstract class PlayerStateBase : FsmState<PlayerController>, ICharacterControllable
{
    const float TimeToFall = 0.15f;

    /// <summary>Squared length of the movement input below which it counts as none.</summary>
    protected const float Still = 0.0001f;

    /// <summary>Tolerance for the limits of walking and running, because of rounding errors.</summary>
    protected const float Slack = 0.00005f;

    /// <summary>Squared length of the movement input up to which the player walks.</summary>
    protected const float WalkBand = 0.16f + Slack;

    /// <summary>Squared length of the movement input up to which the player runs.</summary>
    protected const float RunBand = 0.64f + Slack;

    /// <summary>Layers of the ground and of obstacles.</summary>
    protected readonly int mask =
        Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "SpawnLayer", "Bricks", "RemoteCar", "NpcCar");

    float fallTime;

    /// <summary>True if the hands may hold a weapon or an item in this state.</summary>
    public virtual bool LeavesHandsFree => true;

    protected PlayerInputComp Input => Owner.InputComp;

    protected PlayerMoveComp Move => Owner.MoveComp;

    protected PlayerAnimationComp Animation => Owner.AnimationComp;

    protected PlayerFsmComp States => Owner.FsmComp;

    /// <summary>Squared length of the movement input.</summary>
    protected float Push => Input.MovementXy.LengthSquared();

    /// <summary>Reports the movement to the gun, which adapts its spread.</summary>
    protected void TellSteadiness(DiffusionState state) => Owner.EventComp.SendEvent(EntityEventId.ChangeGunDiffusionState, state);

    /// <summary>Returns the stamina cost of an action. Depending on the action's table row, it counts per second or per use.</summary>
    protected static float CalculatePhysicalLost(PhysicalLost config, float deltaTime) =>
        config.lostMode == ConfigEnum.PhysicalLostMode.BySec ? config.lostValue * deltaTime : config.lostValue;

    protected bool IsInWater => Owner.WaterDetectionComp.IsInWater;

    public virtual int GetSubStateId() => 0;

    public virtual void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime) { }

    public virtual void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) { }

    public virtual void AfterCharacterUpdate(PlayerMoveComp comp, float deltaTime) { }

    public override void OnExit() => fallTime = 0;

    /// <summary>Enters the falling state if there has been no stable ground for too long. Call it in physics steps.</summary>
    protected bool TryChangeFallingState()
    {
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
        {
            fallTime = 0;
            return false;
        }
        fallTime += Time.StepLength;
        if (fallTime <= TimeToFall)
            return false;
        fallTime = 0;
        States.ChangeState<FallingState>();
        return true;
    }

    /// <summary>Returns true if the player wants to roll. On touch screens, releasing the sprint button starts a roll.</summary>
    protected bool WantsToRoll(ref bool isPressedSprint)
    {
        if (Define.platformType == EPlatformType.Standalone)
            return Input.IsRoll;
        var isReleased = isPressedSprint && !Input.IsSprint;
        isPressedSprint = Input.IsSprint;
        return isReleased;
    }

    /// <summary>Returns to the standing state, with or without a raised gun.</summary>
    protected void StandAgain()
    {
        if (Owner.GunFightComp.IsFighting)
            States.ChangeState<GunFightState>();
        else
            States.ChangeState<MoveState>();
    }

    /// <summary>Plays the landing on top of the leg animation. Returns false if the player didn't come from the air.</summary>
    protected bool TryShowLanding(Action? onEnd = null)
    {
        if (States.LastState is not (ActionJumpState or FallingState))
            return false;
        var config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        var fromStanding = (States.LastState as ActionJumpState)?.CurrentJumpType == ActionJumpState.JumpType.StandJump;
        Animation.ForceSetLayerWeight(AnimLayers.AdditiveBodyDefault, Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => config.landingAdditiveRatio_Walk,
            PlayerInputComp.MoveState.Run => config.landingAdditiveRatio_Run,
            PlayerInputComp.MoveState.Sprint => config.landingAdditiveRatio_Sprint,
            _ => fromStanding ? config.landingAdditiveRatio_Idle_StandJump : config.landingAdditiveRatio_Idle,
        });
        var key = fromStanding ? ConfigEnum.TransitionKey.JumpSituLand : ConfigEnum.TransitionKey.JumpLandAdditive;
        Animation.Play(key, AnimLayers.AdditiveBodyDefault);
        Animation.SetNormalizedTime(key, 0);
        Animation.SetSpeed(key, config.landingAnimationPlaySpeed);
        Animation.SetTransitionEndEvent(key, () =>
        {
            Animation.SetTransitionEndEvent(key, null);
            Animation.Stop(key);
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
            onEnd?.Invoke();
        });
        Move.SetCustomForward(default);
        return true;
    }

    /// <summary>Speed of the leg animations when something slows the player down.</summary>
    protected float MoveAnimationSpeed => Owner.MoveSpeed < 1 ? Math.Min(Owner.MoveSpeed * Owner.moveAnimationRatio, 1) : 1;

    /// <summary>Changes a horizontal velocity towards another one, by at most <paramref name="most"/>.</summary>
    protected static Vector3 Approach(Vector3 velocity, Vector3 wanted, float most)
    {
        velocity.Y = wanted.Y = 0;
        var change = wanted - velocity;
        return change.Length() <= most ? wanted : velocity + Vector3.Normalize(change) * most;
    }

    /// <summary>Returns a rotation that is turned towards a direction by this share of the angle between them.</summary>
    protected static Quaternion TurnTowards(Quaternion from, Vector3 direction, float share) =>
        direction == Vector3.Zero ? from
        : Quaternion.Normalize(Quaternion.Lerp(from, Angles.Looking(direction, Vector3.UnitY), Math.Clamp(share, 0, 1)));

    /// <summary>Turns the body to the aimed point, but only a few degrees away from the view direction.</summary>
    protected Quaternion TurnToAim(PlayerMoveComp comp, Quaternion from, float deltaTime)
    {
        const float widest = 15, speed = 16;
        var view = Flat(comp.MoveForward);
        var away = Math.Clamp(AngleBetween(view, Flat(CrossHairTarget.AimPoint - Owner.Transform.Position)), -widest, widest);
        return TurnTowards(from, Vector3.Transform(view, Angles.ToRotation(new Vector3(0, away, 0))), Smooth.Share(speed, deltaTime));
    }

    protected static Vector3 Flat(Vector3 vector) =>
        new Vector3(vector.X, 0, vector.Z) is var flat && flat.Length() > 1e-5f ? Vector3.Normalize(flat) : default;

    /// <summary>Returns the horizontal angle between two directions in degrees, positive to the right.</summary>
    protected static float AngleBetween(Vector3 from, Vector3 to) =>
        MathF.Atan2(to.X * from.Z - to.Z * from.X, Vector3.Dot(from, to)) * Angles.ToDegrees;
}
