namespace Veyra.World.Combat;

/// Through a scope one sees him breathe. Whoever holds his breath aims still, until he runs out of it.
sealed class ScopeSway
{
    /// Degrees to each side, and seconds for which he can hold his breath.
    const float Width = 0.4f, Longest = 4;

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
