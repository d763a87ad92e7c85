using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>An attribute that improves over time. Its range is divided into five steps, each of which is announced.</summary>
sealed class GrowingAttribute(string name, int id, double least, double greatest, int firstTier)
{
    internal const int Steps = 5;

    int reached;

    internal string Name => name;

    internal int Id => id;

    /// <summary>Progress from 0 to 1.</summary>
    internal float Share { get; private set; }

    /// <summary>
    /// Number of the step that was announced last, from 1 to 5; 0 if none. Skills announce a step when it begins, health when it is
    /// complete.
    /// </summary>
    internal int Step => Math.Min(reached, Steps);

    /// <summary>
    /// Creates the attributes whose progress is announced. The last argument is -1 for skills, whose steps are announced when they begin,
    /// and 0 for health, whose steps are announced when they are complete.
    /// </summary>
    internal static GrowingAttribute[] MakeAll() =>
    [
        new("体力", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, 0, 20000, -1),
        new("射击", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_SHOOT, 0, 20000, -1),
        new("驾驶", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_DRIVE, 0, 20000, -1),
        new("生命值", Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, 138, 228, 0),
    ];

    /// <summary>Reads the attribute. Returns true if it has reached a higher step than ever before.</summary>
    internal bool Follow(GASData data)
    {
        if (!data.Attributes.TryGetValue(id, out var attribute) || attribute.CurrentValue <= least)
            return false;
        var share = Math.Min((attribute.CurrentValue - least) / (greatest - least), 1);
        Share = (float)share;
        var now = (int)(share * Steps + 1e-9) - firstTier;
        if (now <= reached)
            return false;
        reached = now;
        return true;
    }
}
