namespace Veyra.World.Cameras;

/// How a move of the camera passes, in seconds.
public sealed class TweenParam
{
    public float duration = 0.6f;
    public EaseType easeType = EaseType.CubicInOut;
}
