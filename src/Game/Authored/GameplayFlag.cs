namespace Veyra.Gameplay.Authored;

public partial class GameplayFlag
{
    /// "Stunned" of "State.Stunned".
    public string GetActualName() => name[(name.LastIndexOf('.') + 1)..];
}
