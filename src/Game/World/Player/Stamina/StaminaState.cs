namespace Veyra.World.Player;

public enum StaminaState
{
    Normal,

    /// <summary>The player recovers, and can neither sprint nor roll until stamina is full.</summary>
    ForcedRegen,
    Exhausted,
}
