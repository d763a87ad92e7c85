/*
 * Holds an editable copy of the streaming options that StreamingSceneManager keeps in static
 * fields. A new object starts with the values those fields had when this type was initialised.
 * Changing a property has no effect on streaming until Apply copies the whole set back.
 */
using System.ComponentModel.DataAnnotations;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>Settings of the streamed city. Distances are in metres.</summary>
public sealed class StreamingSettings
{
    /// <summary>The values used by the game.</summary>
    static readonly (float LodBias, float LodBaseDistance, float RenderForwardDistance, float FarDistance, float PoolFreeTime,
        int MinInstancingCount, bool IsOpenFrustumCulling, bool IsOpenOcclusionCulling, bool NineCollider) usual =
        (StreamingSceneManager.lodBias, StreamingSceneManager.lodBaseDistance, StreamingSceneManager.outdoorRenderForwardDistance,
        StreamingSceneManager.farDistance, StreamingSceneManager.poolFreeTime, StreamingSceneManager.minInstancingCount,
        StreamingSceneManager.isOpenFrustumCulling, StreamingSceneManager.isOpenOcclusionCulling, StreamingSceneManager.nineCollider);

    /// <summary>
    /// The initialisers read usual, so it is captured before an instance exists and thus before
    /// Apply can run. A later new object therefore still starts with the captured values, even
    /// after Apply has changed the static fields.
    /// </summary>
    [Range(0.1, 5)]
    public float LodBias { get; set; } = usual.LodBias;

    [Range(50, 5000)]
    public float LodBaseDistance { get; set; } = usual.LodBaseDistance;

    [Range(0, 500)]
    public float RenderForwardDistance { get; set; } = usual.RenderForwardDistance;

    [Range(64, 20_000)]
    public float FarDistance { get; set; } = usual.FarDistance;

    [Range(0, 5)]
    public float PoolFreeTime { get; set; } = usual.PoolFreeTime;

    [Range(0, 10_000)]
    public int MinInstancingCount { get; set; } = usual.MinInstancingCount;

    public bool IsOpenFrustumCulling { get; set; } = usual.IsOpenFrustumCulling;

    public bool IsOpenOcclusionCulling { get; set; } = usual.IsOpenOcclusionCulling;

    public bool NineCollider { get; set; } = usual.NineCollider;

    /// <summary>
    /// Writes each property to its static field without checking the Range limits, so these must be
    /// met beforehand. The fields are shared, so the object applied last wins.
    /// </summary>
    internal void Apply()
    {
        StreamingSceneManager.lodBias = LodBias;
        StreamingSceneManager.lodBaseDistance = LodBaseDistance;
        StreamingSceneManager.outdoorRenderForwardDistance = RenderForwardDistance;
        StreamingSceneManager.farDistance = FarDistance;
        StreamingSceneManager.poolFreeTime = PoolFreeTime;
        StreamingSceneManager.minInstancingCount = MinInstancingCount;
        StreamingSceneManager.isOpenFrustumCulling = IsOpenFrustumCulling;
        StreamingSceneManager.isOpenOcclusionCulling = IsOpenOcclusionCulling;
        StreamingSceneManager.nineCollider = NineCollider;
    }
}
