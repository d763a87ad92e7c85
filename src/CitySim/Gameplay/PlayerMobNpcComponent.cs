namespace CitySim.Gameplay;

/// <summary>Marks a companion who follows the player.</summary>
public struct PlayerMobNpcComponent(int sideIndex) : IComponent
{
    /// <summary>Number that determines the companion's place beside the player.</summary>
    public int SideIndex = sideIndex;

    internal double NextUnlockTime;
    internal Vector3 PreviousPlayerPosition;
}
