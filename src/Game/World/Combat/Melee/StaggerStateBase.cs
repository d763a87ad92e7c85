using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Combat;

/// A blow has taken the player's balance. He finds it again before the movement ends, as soon as he wants to do something.
public abstract class StaggerStateBase(Key movement) : PlayerStateBase
{
    /// Seconds after which he may move again.
    const float Stunned = 0.3f, Longest = 0.6f;

    float passed;

    public override void OnEnter()
    {
        passed = 0;
        Animation.Play(movement)?.NormalizedTime = 0;
    }

    public override void OnUpdate(float deltaTime)
    {
        passed += deltaTime;
        if (passed > Longest || passed > Stunned && (Input.IsMoving || Input.IsAttack || Input.IsRoll))
            States.ChangeState<MoveState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();
}
