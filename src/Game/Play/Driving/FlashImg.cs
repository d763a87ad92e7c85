using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>Lets an element pulse for some seconds, to show that its state has changed.</summary>
sealed class FlashImg(Element image)
{
    /// <summary>Pulses per second.</summary>
    const float Speed = 1.5f;

    /// <summary>Duration in seconds: a whole number of pulses, so that the element ends as it was.</summary>
    const float Duration = 2;

    /// <summary>Opacity of the element in the middle of a pulse.</summary>
    const float Faintest = 0.2f;

    float left;

    internal void Flash() => left = Duration;

    internal void Update(float deltaTime)
    {
        if (left <= 0)
            return;
        left = Math.Max(left - deltaTime, 0);
        var phase = left * Speed % 1;
        image.Style.Opacity = 1 - (1 - Faintest) * (1 - MathF.Abs(2 * phase - 1));
    }
}
