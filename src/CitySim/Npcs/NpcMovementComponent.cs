using CitySim.Navigation;

namespace CitySim.Npcs;

/// <summary>Movement state of a controlled character, such as an officer.</summary>
public struct NpcMovementComponent(float runningSpeed) : IComponent
{
    /// <summary>Greatest speed in metres per second.</summary>
    public float RunningSpeed = runningSpeed;

    /// <summary>Speed from 0 (standing) to 1; negative when walking backwards.</summary>
    public float CurrentForwardLerp;

    public bool IsFalling;

    internal WayOnGround Way;
    internal double SearchesAt;
}
