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

    public sealed class CrowdOutfit
    {
        public MeshLevel[] Levels { get; init; } = [];

        /// Hardly more than an outline.
        public Mesh? Caster { get; init; }
    }
}
