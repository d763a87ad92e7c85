using CitySim.Navigation;

namespace CitySim.Npcs;

/// How somebody moves who isn't of the crowd.
public struct NpcMovementComponent(float runningSpeed) : IComponent
{
    /// Metres a second.
    public float RunningSpeed = runningSpeed;

    /// From 0 for standing to 1; below 0 he walks backwards.
    public float CurrentForwardLerp;

    public bool IsFalling;

    internal WayOnGround Way;
    internal double SearchesAt;
}
