namespace Veyra.World.Player;

public sealed class MoveStateConfig : FsmStateConfig
{
    /// Share of the way to the new direction in each physics step.
    public float rotationInterpolationSpeed = 0.3f;

    public float SpurtTime = 1;

    /// How much of a landing is seen.
    public float landingAdditiveRatio_Idle = 0.8f;
    public float landingAdditiveRatio_Idle_StandJump = 0.8f;
    public float landingAdditiveRatio_Walk = 0.8f;
    public float landingAdditiveRatio_Run = 0.8f;
    public float landingAdditiveRatio_Sprint = 1;

    /// Who lands faster than this and wants to stand still takes a step or two first.
    public float landingRunStopSpeed = 2;

    public float landingAnimationPlaySpeed = 1;

    /// Seconds of a roll in which nothing can end it.
    public float enableRollInputTime = 0.8f;

    public float rollMaxRotationAngle = 80;
    public float rollRotationSmoothSpeed = 8;
}
