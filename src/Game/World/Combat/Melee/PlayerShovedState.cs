namespace Veyra.World.Combat;

/// <summary>The player is driven back by a swing or a push. The sub-state tells other clients from which side it came.</summary>
public sealed class PlayerShovedState : PlayerStateBase
{
    /// <summary>Seconds for which the player is pushed.</summary>
    const float Carried = 0.35f;

    /// <summary>Seconds after which the player can move again.</summary>
    const float Stunned = 0.55f;

    /// <summary>Seconds until the state ends by itself.</summary>
    const float Length = 0.9f;

    ShovedDirection side;
    Vector3 way;
    float passed;

    public Vector3 From { get; set; }

    public float Metres { get; set; }

    public override int GetSubStateId() => (int)side;

    public override void OnEnter()
    {
        passed = 0;
        var away = Flat(Owner.Transform.Position - From);
        way = away == default ? -Owner.Transform.Forward : away;
        side = Vector3.Dot(way, Owner.Transform.Forward) > 0 ? ShovedDirection.Back : ShovedDirection.Front;
        Animation.Play($"Animation/Transitions/Player/Shove/anim_chr_shoved_{(side == ShovedDirection.Back ? "back" : "front")}.asset")
            ?.NormalizedTime = 0;
    }

    public override void OnUpdate(float deltaTime)
    {
        passed += deltaTime;
        if (passed > Length || passed > Stunned && (Input.IsMoving || Input.IsAttack || Input.IsRoll))
            States.ChangeState<MoveState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    /// <summary>Pushes the player back, fast at first.</summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) =>
        velocity = passed < Carried ? way * (2 * Metres / Carried * (1 - passed / Carried)) : default;
}
