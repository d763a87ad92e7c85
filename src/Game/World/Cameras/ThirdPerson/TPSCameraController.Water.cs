namespace Veyra.World.Cameras;

public sealed partial class TPSCameraController
{
    /// <summary>
    /// Depth of the feet in metres from which the view goes under water with a player who hasn't chosen to dive. A jump into the water
    /// doesn't reach this depth.
    /// </summary>
    const float DiveDepth = 3.3f;

    /// <summary>Depth of the feet in metres from which the player's head is under water.</summary>
    const float HeadDepth = 1.85f;

    /// <summary>Minimum distance in metres between camera and surface.</summary>
    const float SurfaceGap = 0.3f;

    /// <summary>Seconds in which the view passes through the surface.</summary>
    const float DiveTime = 0.25f;

    /// <summary>Transition between land (0) and water (1).</summary>
    float wet;

    /// <summary>Transition between the view above the surface (0) and below it (1).</summary>
    float dive;

    float surface;

    void FollowIntoWater()
    {
        var (water, means) = PlayerManager.Controller is { WaterDetectionComp: { IsInWater: true } found } player
            ? (found, player.InputComp.SwimDown) : default;
        var change = Time.Delta / DiveTime;
        wet = Math.Clamp(wet + (water != null ? change : -change), 0, 1);
        surface = water?.WaterSurfaceHeight ?? surface;
        dive = Math.Clamp(dive + (water?.InWaterDepth > (means || dive > 0 ? HeadDepth : DiveDepth) ? change : -change), 0, wet);
    }

    /// <summary>
    /// Keeps the camera above the water while the player swims, and below it while the player dives. It never cuts through the surface: a
    /// player who falls in is faster than the transition, and a diver's camera passes the surface at once.
    /// </summary>
    Vector3 OnPlayersSideOfWater(Vector3 place)
    {
        const float touching = 0.15f;
        if (wet == 0)
            return place;
        var height = float.Lerp(place.Y,
            float.Lerp(Math.Max(place.Y, surface + SurfaceGap), Math.Min(place.Y, surface - SurfaceGap), Soft(dive)), Soft(wet));
        return place with
            { Y = dive == 0 || height > surface ? Math.Max(height, surface + touching) : Math.Min(height, surface - touching) };
    }

    static float Soft(float share) => share * share * (3 - 2 * share);
}
