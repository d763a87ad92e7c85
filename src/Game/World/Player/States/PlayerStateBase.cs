using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Player;

/// Something that the player does.
public abstract class PlayerStateBase : FsmState<PlayerController>, ICharacterControllable
{
    const float TimeToFall = 0.15f;

    /// A direction shorter than this is none; the bands of speed begin a little above their lengths, which don't come out even.
    protected const float Still = 0.0001f, Slack = 0.00005f;
    protected const float WalkBand = 0.16f + Slack, RunBand = 0.64f + Slack;

    /// What carries him and what stops him.
    protected readonly int mask =
        Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "SpawnLayer", "Bricks", "RemoteCar", "NpcCar");

    float fallTime;

    /// Whether the hands may hold something, also a weapon, while it lasts.
    public virtual bool LeavesHandsFree => true;

    protected PlayerInputComp Input => Owner.InputComp;

    protected PlayerMoveComp Move => Owner.MoveComp;

    protected PlayerAnimationComp Animation => Owner.AnimationComp;

    protected PlayerFsmComp States => Owner.FsmComp;

    /// Squared length of the direction that the player gives.
    protected float Push => Input.MovementXy.LengthSquared();

    /// For the gun in his hands.
    protected void TellSteadiness(DiffusionState state) => Owner.EventComp.SendEvent(EntityEventId.ChangeGunDiffusionState, state);

    /// What an action costs him, by its row: so much a second, or so much each time.
    protected static float CalculatePhysicalLost(PhysicalLost config, float deltaTime) =>
        config.lostMode == ConfigEnum.PhysicalLostMode.BySec ? config.lostValue * deltaTime : config.lostValue;

    protected bool IsInWater => Owner.WaterDetectionComp.IsInWater;

    public virtual int GetSubStateId() => 0;

    public virtual void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime) { }

    public virtual void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) { }

    public virtual void AfterCharacterUpdate(PlayerMoveComp comp, float deltaTime) { }

    public override void OnExit() => fallTime = 0;

    /// For physics steps: too long without ground that carries him, he falls.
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

    /// On a touch screen, letting go of the sprint button rolls.
    protected bool WantsToRoll(ref bool isPressedSprint)
    {
        if (Define.platformType == EPlatformType.Standalone)
            return Input.IsRoll;
        var isReleased = isPressedSprint && !Input.IsSprint;
        isPressedSprint = Input.IsSprint;
        return isReleased;
    }

    /// On his feet again, with his gun at the ready or without it.
    protected void StandAgain()
    {
        if (Owner.GunFightComp.IsFighting)
            States.ChangeState<GunFightState>();
        else
            States.ChangeState<MoveState>();
    }

    /// His knees give when he has come down; the legs do what they do. False when he comes from somewhere else than the air.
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

    /// How fast the clips play when something slows him down.
    protected float MoveAnimationSpeed => Owner.MoveSpeed < 1 ? Math.Min(Owner.MoveSpeed * Owner.moveAnimationRatio, 1) : 1;

    /// Across the ground towards another velocity, by no more than this.
    protected static Vector3 Approach(Vector3 velocity, Vector3 wanted, float most)
    {
        velocity.Y = wanted.Y = 0;
        var change = wanted - velocity;
        return change.Length() <= most ? wanted : velocity + Vector3.Normalize(change) * most;
    }

    /// A turn towards a direction by this share of the way.
    protected static Quaternion TurnTowards(Quaternion from, Vector3 direction, float share) =>
        direction == Vector3.Zero ? from
        : Quaternion.Normalize(Quaternion.Lerp(from, Angles.Looking(direction, Vector3.UnitY), Math.Clamp(share, 0, 1)));

    /// With a gun at the ready he looks where he aims, up to some degrees from the view.
    protected Quaternion TurnToAim(PlayerMoveComp comp, Quaternion from, float deltaTime)
    {
        const float widest = 15, speed = 16;
        var view = Flat(comp.MoveForward);
        var away = Math.Clamp(AngleBetween(view, Flat(CrossHairTarget.AimPoint - Owner.Transform.Position)), -widest, widest);
        return TurnTowards(from, Vector3.Transform(view, Angles.ToRotation(new Vector3(0, away, 0))), Smooth.Share(speed, deltaTime));
    }

    protected static Vector3 Flat(Vector3 vector) =>
        new Vector3(vector.X, 0, vector.Z) is var flat && flat.Length() > 1e-5f ? Vector3.Normalize(flat) : default;

    /// In degrees, positive to the right.
    protected static float AngleBetween(Vector3 from, Vector3 to) =>
        MathF.Atan2(to.X * from.Z - to.Z * from.X, Vector3.Dot(from, to)) * Angles.ToDegrees;
}
