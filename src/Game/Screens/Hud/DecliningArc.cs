using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A value as an arc, before another that follows its losses late and slowly.
sealed class DecliningArc(MArcProgress front, MArcProgress back)
{
    /// In seconds, and in whole arcs a second.
    const float CheckTime = 0.5f, DeclineSpeed = 0.2f;

    float _checkTime = -1;
    bool _isDeclining;

    internal void Set(float ratio)
    {
        front.value = ratio;
        if (ratio >= back.value)
            back.value = ratio;
        else if (!_isDeclining && _checkTime <= 0)
            _checkTime = CheckTime;
    }

    internal void Update(float deltaTime)
    {
        if (_checkTime > 0 && (_checkTime -= deltaTime) <= 0)
            _isDeclining = true;
        if (!_isDeclining)
            return;
        back.value = Math.Max(back.value - DeclineSpeed * deltaTime, front.value);
        _isDeclining = back.value > front.value;
    }
}
