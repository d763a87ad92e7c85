namespace Veyra.World.Animation;

/// Stays where it is.
public sealed class DefaultAnimMotion : BaseAnimMotion
{
    public override void UpdateMotion() { }
}
