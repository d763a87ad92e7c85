namespace Engine.Cameras;

/// <summary>Describes the change from one camera to the next, with its duration in seconds.</summary>
public readonly record struct CameraBlend(BlendStyle Style, float Duration)
{
    public static readonly CameraBlend Cut = default;

    internal float ShareAt(float seconds)
    {
        if (Style == BlendStyle.Cut || seconds >= Duration)
            return 1;
        var t = seconds / Duration;
        return Style switch
        {
            BlendStyle.EaseIn => t * t,
            BlendStyle.EaseOut => t * (2 - t),
            BlendStyle.EaseInOut => t * t * (3 - 2 * t),
            _ => t,
        };
    }
}
