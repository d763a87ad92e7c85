namespace Veyra.World.Cameras;

/// How quickly the view goes from one state to another.
public sealed class TPSCameraTransitionParam
{
    public PlayerCameraStateEnums CurrentState;
    public PlayerCameraStateEnums TargetState;

    /// The share of the way in a second; at -1 it jumps.
    public float Speed = 8;

    /// The speed over the seconds since the change, in place of a steady one.
    public Curve? SpeedCurve;
}
