namespace Veyra.World.Cameras;

/// <summary>Speed of the view's change from one state to another.</summary>
public sealed class TPSCameraTransitionParam
{
    public PlayerCameraStateEnums CurrentState;
    public PlayerCameraStateEnums TargetState;

    /// <summary>Rate of the change, per second; -1 changes at once.</summary>
    public float Speed = 8;

    /// <summary>Rate of the change, by the seconds since its start. Used instead of <see cref="Speed"/> if it isn't null.</summary>
    public Curve? SpeedCurve;
}
