namespace Veyra.Stage.Streaming;

/// <summary>Settings of the streamed world. Distances are in metres, or in square metres if the name ends with Sqr.</summary>
public sealed partial class StreamingSceneManager
{
    /// <summary>Whether the simulation of the city runs in this scene.</summary>
    public static bool openTraffic = true;

    /// <summary>Radius around the player in which boxes, spheres and capsules have colliders. 0 switches all colliders off.</summary>
    public static float colliderRadiusSqr = 256;

    /// <summary>Radius in which objects cast shadows. It is the range of the sun's shadow map.</summary>
    public static float shadowRadiusSqr = 120 * 120;

    public static float meshColliderRadiusSqr = 4096;

    /// <summary>Factor for the distances of the levels of detail.</summary>
    public static float lodBias = 1;

    /// <summary>
    /// Distance over which the size used to select levels of detail decreases to its minimum, <see cref="lodMinCulling"/>.
    /// </summary>
    public static float lodBaseDistance = 1024;

    public static float lodMinCulling = 0.09f;
    public static float lodGroupTimeStrength = 3;

    /// <summary>Seconds for which an unused asset stays loaded.</summary>
    public static float sourceReleaseTime = 1;

    public static int maxGroupUpdateCount = 100;

    /// <summary>Seconds for which a removed object stays visible.</summary>
    public static float poolFreeTime = 0.15f;

    /// <summary>Distance up to which buildings are drawn. Farther ones would hardly be visible through the haze.</summary>
    public static float farDistance = 1600;

    /// <summary>Number of layers in the quadtree of the current scene.</summary>
    public static int maxLayer { get; private set; } = 9;

    public static int maxHLodWidth { get; private set; } = 16384;

    /// <summary>Width of a tile in metres.</summary>
    public const int minLayerWidth = 64;

    /// <summary>Whether colliders are loaded for 3 × 3 tiles instead of 5 × 5.</summary>
    public static bool nineCollider;

    public static float indoorRenderForwardDistance;
    public static float outdoorRenderForwardDistance = 64;

    /// <summary>Minimum number of equal objects that are drawn as a batch.</summary>
    public static int minInstancingCount = 12;

    /// <summary>Whether debug lines are drawn, provided that those of the managers are switched on.</summary>
    public static bool drawGizmos = true;

    public static bool isOpenFrustumCulling = true;
    public static bool isOpenOcclusionCulling;

    /// <summary>Size of a tile's bounds for culling, relative to the tile.</summary>
    public static float lodBlockScale = 1.1f;

    /// <summary>First layer of the quadtree that is drawn.</summary>
    public static int prefetchLayer = 5;

    /// <summary>Last layer that is drawn while detailed tiles are switched off.</summary>
    public static int updateOnlyMaxHLodLayer = 8;

    public static int maxBlockCountToGC = 100;
}
