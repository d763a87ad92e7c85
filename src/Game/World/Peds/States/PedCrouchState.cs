namespace Veyra.World.Peds;

/// <summary>Another player crouches. The collider shrinks as well.</summary>
public sealed class PedCrouchState : PedStateBase
{
    /// <summary>Height of a standing player's collider in metres.</summary>
    const float StandingHeight = 1.8f;

    /// <summary>Height of a crouching player's collider in metres.</summary>
    const float CrouchingHeight = 0.9f;

    public override void OnEnter() => SetHeight(CrouchingHeight);

    public override void OnUpdate(float deltaTime) => Animation.PlayCrouchingPace();

    public override void OnExit() => SetHeight(StandingHeight);

    void SetHeight(float height)
    {
        if (Owner.Collider.Alive() is not { } capsule)
            return;
        capsule.Height = height;
        capsule.Center = new Vector3(0, height / 2, 0);
    }
}
