using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// Something that the player gets better at, in five steps from the least value to the greatest.
sealed class GrowingAttribute(string name, int id, double least, double greatest, int firstTier)
{
    internal const int Steps = 5;

    int reached;

    internal string Name => name;

    internal int Id => id;

    /// From 0 to 1.
    internal float Share { get; private set; }

    /// The step that is to be noticed, from 1 on: of a skill the one that he is at, of his health the one that he has got.
    internal int Step => Math.Min(reached, Steps);

    /// A skill is noticed from its first point on.
    internal static GrowingAttribute[] MakeAll() =>
    [
        new("体力", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, 0, 20000, -1),
        new("射击", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_SHOOT, 0, 20000, -1),
        new("驾驶", Flag.GAS_ATTRIBUTE_UNIT_GROWTH_DRIVE, 0, 20000, -1),
        new("生命值", Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, 138, 228, 0),
    ];

    /// Whether it has come further than ever. What was lost and regained is no news.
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
