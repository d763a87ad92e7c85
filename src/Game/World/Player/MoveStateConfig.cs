namespace Veyra.World.Player;

public sealed class MoveStateConfig : FsmStateConfig
{
    /// <summary>Share of the remaining turn that the player covers in each physics step.</summary>
    public float rotationInterpolationSpeed = 0.3f;

    public float SpurtTime = 1;

    /// <summary>Strength of the landing animation from 0 to 1, for each speed that the player can have on landing.</summary>
    public float landingAdditiveRatio_Idle = 0.8f;
    public float landingAdditiveRatio_Idle_StandJump = 0.8f;
    public float landingAdditiveRatio_Walk = 0.8f;
    public float landingAdditiveRatio_Run = 0.8f;
    public float landingAdditiveRatio_Sprint = 1;

    /// <summary>Horizontal speed in metres per second above which a landing player takes a step or two before standing still.</summary>
    public float landingRunStopSpeed = 2;

    public float landingAnimationPlaySpeed = 1;

    /// <summary>Seconds at the start of a roll in which no input can end it.</summary>
    public float enableRollInputTime = 0.8f;

    public float rollMaxRotationAngle = 80;
    public float rollRotationSmoothSpeed = 8;
}
