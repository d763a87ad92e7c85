namespace Veyra.World.Cameras;

/// <summary>Duration in seconds and easing of a camera movement.</summary>
public sealed class TweenParam
{
    public float duration = 0.6f;
    public EaseType easeType = EaseType.CubicInOut;
}
