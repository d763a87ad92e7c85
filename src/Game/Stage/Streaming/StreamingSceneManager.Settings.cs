namespace Veyra.Stage.Streaming;

/// Distances in metres, squared ones where the name says so.
public sealed partial class StreamingSceneManager
{
    /// The city simulation runs in this scene.
    public static bool openTraffic = true;

    /// Around the player: boxes, balls and capsules. At 0 nothing becomes solid any more.
    public static float colliderRadiusSqr = 256;

    /// As far as the sun's shadow map reaches.
    public static float shadowRadiusSqr = 120 * 120;

    public static float meshColliderRadiusSqr = 4096;

    /// Levels of detail reach this much farther.
    public static float lodBias = 1;

    /// Over it, the share of the screen's height by which levels are chosen falls to nothing, but not below lodMinCulling.
    public static float lodBaseDistance = 1024;

    public static float lodMinCulling = 0.09f;
    public static float lodGroupTimeStrength = 3;

    /// Seconds for which an asset stays that nobody holds.
    public static float sourceReleaseTime = 1;

    public static int maxGroupUpdateCount = 100;

    /// Seconds for which a freed object is still drawn.
    public static float poolFreeTime = 0.15f;

    /// No houses are drawn beyond. Little shows through the haze there, and a large city has many.
    public static float farDistance = 1600;

    /// Of the open scene: layers of its quadtree, and metres along each side.
    public static int maxLayer { get; private set; } = 9;

    public static int maxHLodWidth { get; private set; } = 16384;

    /// A tile.
    public const int minLayerWidth = 64;

    /// Colliders in 3 × 3 tiles in place of 5 × 5.
    public static bool nineCollider;

    public static float indoorRenderForwardDistance;
    public static float outdoorRenderForwardDistance = 64;

    /// From so many on, equal things are drawn together.
    public static int minInstancingCount = 12;

    /// Lines for who looks after the streaming, while the managers draw theirs.
    public static bool drawGizmos = true;

    public static bool isOpenFrustumCulling = true;
    public static bool isOpenOcclusionCulling;

    /// Of the box by which a tile is culled, against the tile.
    public static float lodBlockScale = 1.1f;

    /// Layers above this one are never drawn.
    public static int prefetchLayer = 5;

    /// The last layer that is drawn while there is no detail.
    public static int updateOnlyMaxHLodLayer = 8;

    public static int maxBlockCountToGC = 100;
}
