using Engine.Animation;
using Engine.Drawing;

namespace CitySim.Crowd;

/// A kind of body: how it moves, and what it can wear.
public sealed class CrowdFigure
{
    /// One for each CrowdMove.
    public Clip[] Clips { get; init; } = [];

    /// How it falls; null leaves that to a clip.
    public RagdollColliderConfig? Ragdoll { get; init; }

    /// All clothes in one mesh, from near to far.
    public CrowdOutfit[] Outfits { get; init; } = [];

    internal CrowdFigure Usable(Action<string> report)
    {
        var clips = new Clip[Enum.GetValues<CrowdMove>().Length];
        for (var i = 0; i < clips.Length; i++)
            if ((clips[i] = Clips.ElementAtOrDefault(i) ?? Clips.ElementAtOrDefault(0)!) is var clip && clip != Clips.ElementAtOrDefault(i))
                report($"lack the movement {(CrowdMove)i}: they just stand.");
        var whole = Outfits.Where((outfit, i) => IsWhole(outfit, i, report));
        return new CrowdFigure { Ragdoll = Ragdoll, Clips = clips, Outfits = [.. whole] };
    }

    static bool IsWhole(CrowdOutfit outfit, int number, Action<string> report)
    {
        var isWhole = outfit.Levels.Length > 0 && Array.TrueForAll(outfit.Levels, static level => level.Mesh != null);
        if (!isWhole)
            report($"lack a mesh of the clothes {number}: nobody wears them.");
        return isWhole;
    }

    public sealed class CrowdOutfit
    {
        public MeshLevel[] Levels { get; init; } = [];

        /// Hardly more than an outline.
        public Mesh? Caster { get; init; }
    }
}
