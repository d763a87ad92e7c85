namespace Veyra.Base.Authored;

public partial class GameplayFlag
{
    /// <summary>Returns the last part of the flag's name, such as "Stunned" for "State.Stunned".</summary>
    public string GetActualName() => name[(name.LastIndexOf('.') + 1)..];
}
