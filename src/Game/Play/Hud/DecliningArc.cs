namespace Veyra.Play.Hud;

/// <summary>Shows a value as an arc, in front of a second arc that follows losses after a delay.</summary>
sealed class DecliningArc(MArcProgress front, MArcProgress back)
{
    /// <summary>Seconds between a loss and the moment when the second arc begins to shrink.</summary>
    const float CheckTime = 0.5f;

    /// <summary>Speed at which the second arc shrinks, in full arcs per second.</summary>
    const float DeclineSpeed = 0.2f;

    float checkTime = -1;
    bool isDeclining;

    internal void Set(float ratio)
    {
        front.value = ratio;
        if (ratio >= back.value)
            back.value = ratio;
        else if (!isDeclining && checkTime <= 0)
            checkTime = CheckTime;
    }

    internal void Update(float deltaTime)
    {
        if (checkTime > 0 && (checkTime -= deltaTime) <= 0)
            isDeclining = true;
        if (!isDeclining)
            return;
        back.value = Math.Max(back.value - DeclineSpeed * deltaTime, front.value);
        isDeclining = back.value > front.value;
    }
}
