namespace Veyra.Gameplay.Modules.BigWorld;

/// Stays where it is.
public sealed class DefaultAnimMotion : BaseAnimMotion
{
    public override void UpdateMotion() { }
}
