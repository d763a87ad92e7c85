namespace Veyra.World.Combat;

/// <summary>Moves the view through a scope with the player's breath. Holding the breath stops it for a few seconds.</summary>
sealed class ScopeSway
{
    /// <summary>Maximum movement to each side in degrees.</summary>
    const float Width = 0.4f;

    /// <summary>Seconds for which the player can hold the breath.</summary>
    const float Longest = 4;

    float left = Longest, time;
    bool isSpent;
    Vector2 shown;

    internal void Update(bool isLooking, bool holdsBreath, float seconds)
    {
        isSpent = holdsBreath && (isSpent || left <= 0);
        var isStill = isLooking && holdsBreath && !isSpent;
        left = Math.Clamp(left + (isStill ? -seconds : seconds), 0, Longest);
        if (!isLooking)
        {
            shown = default;
            return;
        }
        if (!isStill)
            time += seconds;
        var goal = isStill ? default : new Vector2(MathF.Sin(time * 0.9f), MathF.Sin(time * 1.8f) * 0.6f) * Width;
        var step = (goal - shown) * Smooth.Share(4, seconds);
        shown += step;
        EventManager.SendEvent(CameraEvents.WeaponRecoiled, step);
    }
}
