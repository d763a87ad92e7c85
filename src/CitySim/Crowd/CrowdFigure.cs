using Engine.Animation;
using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>A kind of body with its movements and clothes.</summary>
public sealed class CrowdFigure
{
    /// <summary>Movement clips, one for each <see cref="CrowdMove"/>.</summary>
    public Clip[] Clips { get; init; } = [];

    /// <summary>Colliders for falling as a ragdoll; null to fall with a clip.</summary>
    public RagdollColliderConfig? Ragdoll { get; init; }

    /// <summary>Outfits of the figure, each a mesh of body and clothes with levels of detail.</summary>
    public CrowdOutfit[] Outfits { get; init; } = [];

    internal CrowdFigure Usable(Action<string> report)
    {
        var clips = new Clip[Enum.GetValues<CrowdMove>().Length];
        for (var i = 0; i < clips.Length; i++)
            if ((clips[i] = Clips.ElementAtOrDefault(i) ?? Clips.ElementAtOrDefault(0)!) is var clip && clip != Clips.ElementAtOrDefault(i))
                report($"have no clip for the movement {(CrowdMove)i} and stand still instead.");
        var whole = Outfits.Where((outfit, i) => IsWhole(outfit, i, report));
        return new CrowdFigure { Ragdoll = Ragdoll, Clips = clips, Outfits = [.. whole] };
    }

    static bool IsWhole(CrowdOutfit outfit, int number, Action<string> report)
    {
        var isWhole = outfit.Levels.Length > 0 && Array.TrueForAll(outfit.Levels, static level => level.Mesh != null);
        if (!isWhole)
            report($"have no mesh for the clothes {number}, which are left out.");
        return isWhole;
    }

    public sealed class CrowdOutfit
    {
        public MeshLevel[] Levels { get; init; } = [];

        /// <summary>Very simple mesh that casts the shadow.</summary>
        public Mesh? Caster { get; init; }
    }
}
