/*
 * Moves the player on the ground and hands over to other states for jumping, falling, swimming,
 * crouching, rolling and shooting. OnUpdate turns the input into a blend value and runs the
 * phases, which pick the leg animations. UpdateRotation finds the free direction and stores it in
 * passage, and UpdateVelocity moves the body along it at the root speed of those animations.
 * Obstacles therefore slow the legs through passage, and the legs slow the body.
 */
using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player stands, walks, runs or sprints on the ground.</summary>
public sealed partial class MoveState : PlayerStateBase
{
    /// <summary>Acceleration in metres per second squared.</summary>
    const float Grip = 80;

    MoveStateConfig moveStateConfig = new();

    /// <summary>Blend value of the animations: 0 standing, 0.3 walking, 0.7 running, 1 sprinting.</summary>
    float velocity;

    Vector3 targetDirection;

    /// <summary>Direction that obstacles leave free. Its length is the remaining share of the speed.</summary>
    Vector3 passage;

    /// <summary>
    /// Horizontal speed that UpdateVelocity last asked for, in metres per second. PhaseOf uses it
    /// to tell a moving player from a standing one.
    /// </summary>
    float wantedSpeed;
    /// <summary>
    /// While true, SetBodyIncline must not clear the additive layer, because the landing is playing
    /// there.
    /// </summary>
    bool playingLandAnim;
    bool isPressedSprint;

    public override int GetSubStateId() => subFsm.IsStarted ? (int)subFsm.CurrentState : 0;

    public override void OnInit() => ConfigureSubStates();

    public override void OnEnter()
    {
        moveStateConfig = StateConfigManager.Get<MoveStateConfig>("MoveState");
        // Length 1 means that nothing is in the way, until UpdateRotation measures it.
        passage = Vector3.UnitZ;
        Animation.SetBodyIKWeight(1);
        Owner.EventComp.Subscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        // Needs the config loaded above and the velocity that is cleared below.
        Start();
        playingLandAnim = TryShowLanding(() => playingLandAnim = false);
        Move.SetVelocity(default);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Input.CanInput)
        {
            var target = Push <= Still ? 0 : Push <= WalkBand ? 0.3f : Push <= RunBand ? 0.7f : 1;
            // An obstacle lowers the target in proportion: running at 0.7 with a passage of length
            // 0.5 aims at 0.35. Without permission to give input, the last value stays.
            velocity = AnimationComp.Ease(velocity, target * passage.Length(), 0.2f, deltaTime);
            targetDirection = Move.ToWorld(Input.MovementXy);
        }
        subFsm.Update(deltaTime);
        UpdateInputs();
        if (IsInWater)
            States.ChangeState<SwimmingState>();
    }

    /// <summary>
    /// Counts the time without ground in physics steps, as TryChangeFallingState requires.
    /// </summary>
    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        velocity = 0;
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        // A blow decides the direction alone, so input and throwing are ignored until it ends.
        if (Owner.MeleeComp.Motion is { } blow)
        {
            rotation = TurnTowards(rotation, blow.Direction, 0.5f);
            return;
        }
        var wanted = comp.ToWorld(Input.MovementXy);
        if (Push > Still)
            passage = Owner.Motor.Passage(wanted);
        // A throw turns the body towards its target even while the player walks elsewhere. A
        // hindered player faces the wanted direction instead of the way around the obstacle.
        if (Owner.ThrownComp.Direction is { } throws)
            rotation = TurnTowards(rotation, Flat(throws), Smooth.Share(12, deltaTime));
        else if (Push > Still)
            rotation = TurnTowards(rotation, IsHindered ? wanted : Vector3.Normalize(passage), moveStateConfig.rotationInterpolationSpeed);
    }

    /// <summary>Moves at the speed of the leg animations, within the limits of the acceleration.</summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        if (!Owner.Motor.GroundingStatus.IsStableOnGround)
            return;
        if (Owner.MeleeComp.Motion is { } blow)
        {
            velocity = blow.Velocity;
            return;
        }
        // Without input the body keeps going where it faces, so the root motion of the stop clips
        // carries it to a halt. The check of IsBlocked also keeps a passage of zero length from
        // being normalized.
        var direction = Push >= Still ? IsBlocked ? default : Vector3.Normalize(passage)
            : Flat(Vector3.Transform(Vector3.UnitZ, Owner.Motor.TransientRotation));
        // The parameter velocity hides the field of that name: here it is metres per second, not
        // the blend value. In a step of 0.02 s it changes by at most 1.6 m/s.
        velocity = Approach(velocity, direction * (Animation.LayerPlayer.RootVelocity.Length() * Owner.MoveSpeed), Grip * deltaTime);
        wantedSpeed = velocity.Length();
        if (wantedSpeed < 0.1f)
            velocity = ElbowRoom.Make(Owner);
    }

    /// <summary>True if an obstacle stops the player.</summary>
    bool IsBlocked => Push > Still && passage.Length() < 0.2f;

    /// <summary>True if an obstacle slows the player down too much for sprinting.</summary>
    bool IsHindered => passage.Length() < 0.75f;

    void UpdateInputs()
    {
        // The order is a ranking: a raised gun wins over crouching, and crouching over rolling.
        if (Owner.GunFightComp.IsFighting)
            States.ChangeState<GunFightState>();
        else if (Input.IsCrouch)
            States.ChangeState<CrouchState>();
        else if (WantsToRoll(ref isPressedSprint))
            States.ChangeState<RollState>();
    }

    void OnJumpInput()
    {
        if (!Input.OpeningPhone && Move.IsGrounded)
            States.ChangeState<ActionJumpState>();
    }

    /// <summary>Leans the body into curves.</summary>
    void SetBodyIncline()
    {
        // The lean grows with the angle to the wanted direction and is full from 60 degrees: 30
        // degrees to the right give 0.5.
        var lean = Input.IsMoving ? Math.Clamp(AngleBetween(Owner.Transform.Forward, targetDirection) / 60, -1, 1) : 0;
        if (Math.Abs(lean) > 0.01f)
        {
            // The lean takes over the layer of the landing, so from now on going straight may
            // clear it.
            playingLandAnim = false;
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, Math.Abs(lean));
            Animation.Play(lean > 0 ? Key.AdditiveBodyInclineRight : Key.AdditiveBodyInclineLeft, AnimLayers.AdditiveBodyDefault);
        }
        else if (!playingLandAnim)
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
    }
}
