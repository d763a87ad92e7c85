namespace Veyra.World.Cameras;

/// <summary>Speed of the view's change from one state to another.</summary>
public sealed class TPSCameraTransitionParam
{
    public PlayerCameraStateEnums CurrentState;
    public PlayerCameraStateEnums TargetState;

    /// <summary>Rate of the change, per second; -1 changes at once.</summary>
    public float Speed = 8;

    /// <summary>Replaces the constant speed, by seconds since the start of the change.</summary>
    public Curve? SpeedCurve;
}
