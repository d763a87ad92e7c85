using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Combat;

/// <summary>The player staggers after a blow. Any input ends the state early.</summary>
public abstract class StaggerStateBase(Key movement) : PlayerStateBase
{
    /// <summary>Seconds after which the player can move again.</summary>
    const float Stunned = 0.3f;

    /// <summary>Seconds until the state ends by itself.</summary>
    const float Longest = 0.6f;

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
