namespace Veyra.World.Combat;

/// Driven back by a swing or a push. Others see it by the side from which it came.
public sealed class PlayerShovedState : PlayerStateBase
{
    /// Seconds for which he is carried, after which he may move again, and until he stands.
    const float Carried = 0.35f, Stunned = 0.55f, Length = 0.9f;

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

    /// Fast at first.
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) =>
        velocity = passed < Carried ? way * (2 * Metres / Carried * (1 - passed / Carried)) : default;
}
