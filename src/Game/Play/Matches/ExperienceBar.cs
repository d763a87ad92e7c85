using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Animates the experience that the player has gained, level by level, in a bar of ten pieces.</summary>
sealed class ExperienceBar(MProgressBar[] bars, MLabel level, MLabel next, MLabel gain)
{
    /// <summary>Seconds that the animation takes for each level.</summary>
    const float SecondsForLevel = 1;

    (int Level, ulong Experience) from, to;
    ulong gained;
    float passed = -1;

    internal bool IsDone => passed < 0;

    /// <summary>Starts the animation. The player's data contains the new level already, so the old one is calculated from it.</summary>
    internal void Begin(ulong experience)
    {
        var now = DataManager.Player?.StatisticsInfo;
        (to, gained, passed) = ((now?.RoleLevel ?? 1, now?.RoleExp ?? 0), experience, 0);
        from = to;
        for (var left = experience; left > 0;)
        {
            var step = Math.Min(left, from.Experience);
            (from.Experience, left) = (from.Experience - step, left - step);
            if (left > 0 && from.Level > 1)
                from = (from.Level - 1, Needed(from.Level - 1));
            else
                break;
        }
        Show(0);
    }

    internal void Update(float deltaTime)
    {
        if (IsDone)
            return;
        passed += deltaTime;
        var share = Math.Min(passed / (SecondsForLevel * (to.Level - from.Level + 1)), 1);
        Show(share);
        if (share >= 1)
            passed = -1;
    }

    static ulong Needed(int level) => ConfigLoader.RoleLvMap.GetValueOrDefault(level)?.nextNeedExp ?? 0;

    void Show(float share)
    {
        var levels = to.Level - from.Level + 1;
        var step = Math.Min((int)(share * levels), levels - 1);
        var within = share * levels - step;
        var now = from.Level + step;
        var start = step == 0 ? from.Experience : 0;
        var end = now == to.Level ? to.Experience : Needed(now);
        var filled = Needed(now) == 0 ? 0 : (start + (end - (float)start) * within) / Needed(now) * bars.Length;
        for (var i = 0; i < bars.Length; i++)
            bars[i].SetValue(Math.Clamp(filled - i, 0, 1));
        level.text = $"{now}";
        next.text = $"{now + 1}";
        gain.text = $"+{(ulong)(share * gained)}";
    }
}
