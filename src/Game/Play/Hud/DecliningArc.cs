namespace Veyra.Play.Hud;

/// A value as an arc, before another that follows its losses late and slowly.
sealed class DecliningArc(MArcProgress front, MArcProgress back)
{
    /// In seconds, and in whole arcs a second.
    const float CheckTime = 0.5f, DeclineSpeed = 0.2f;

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
