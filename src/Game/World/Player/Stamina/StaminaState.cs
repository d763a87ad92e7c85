namespace Veyra.World.Player;

public enum StaminaState
{
    Normal,

    /// He gets his breath back, and neither sprints nor rolls until he has it.
    ForcedRegen,
    Exhausted,
}
