namespace Veyra.World.Player;

/// <summary>Settings for jumps. Speeds are in m/s, accelerations in m/s².</summary>
public sealed class JumpStateConfig : FsmStateConfig
{
    /// <summary>Speeds in degrees per second at which the player can change the direction of a jump.</summary>
    public float velocityAngleSpeed_idle = 30;
    public float velocityAngleSpeed_walk = 30;
    public float velocityAngleSpeed_run = 30;
    public float velocityAngleSpeed_sprint = 30;
    public float rotationAngleSpeed = 30;

    public float idleJumpHorizontalMaxSpeed = 1.75f;
    public float walkJumpHorizontalMaxSpeed = 1.75f;
    public float runJumpHorizontalMaxSpeed = 4.6f;
    public float sprintJumpHorizontalMaxSpeed = 6.7f;
    public float idleJumpHorizontalAcceleration = 0.5f;
    public float walkJumpHorizontalAcceleration = 0.5f;
    public float runJumpHorizontalAcceleration = 0.5f;
    public float sprintJumpHorizontalAcceleration = 0.5f;
    public float jumpUpSpeed = 5.5f;
    public float upGravity = -9.8f;
    public float downGravity = -16;
    public float maxFallSpeed = -15;
}
