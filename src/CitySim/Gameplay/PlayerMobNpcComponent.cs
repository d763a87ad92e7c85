namespace CitySim.Gameplay;

/// One of those who follow the player.
public struct PlayerMobNpcComponent(int sideIndex) : IComponent
{
    /// Each has a side of his own.
    public int SideIndex = sideIndex;

    internal double NextUnlockTime;
    internal Vector3 PreviousPlayerPosition;
}
