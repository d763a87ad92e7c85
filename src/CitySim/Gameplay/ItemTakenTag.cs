namespace CitySim.Gameplay;

/// <summary>Switched on when the player has taken the item. <see cref="ItemDestroySystem"/> then removes it.</summary>
public struct ItemTakenTag : IEnableable;
