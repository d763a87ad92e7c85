namespace Veyra.World.Animation;

/// <summary>A motion that doesn't move the body.</summary>
public sealed class DefaultAnimMotion : BaseAnimMotion
{
    public override void UpdateMotion() { }
}
