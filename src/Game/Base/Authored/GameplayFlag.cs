namespace Veyra.Base.Authored;

public partial class GameplayFlag
{
    /// "Stunned" of "State.Stunned".
    public string GetActualName() => name[(name.LastIndexOf('.') + 1)..];
}
