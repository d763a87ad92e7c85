namespace Veyra.World.Cameras;

public sealed partial class TPSCameraController
{
    /// His feet are so deep when the view dives after him though he didn't mean to: deeper than a jump from the edge takes him.
    const float DiveDepth = 3.3f;

    /// His feet are so deep when his head goes under, and the view stays so far from the surface, or it would cut through it.
    const float HeadDepth = 1.85f, SurfaceGap = 0.3f;

    /// Seconds in which it goes through the surface after him.
    const float DiveTime = 0.25f;

    /// From 0 on land to 1 in the water, and from 0 above the water to 1 below it.
    float wet, dive;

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

    /// Above the water while he swims, below it when he dives.
    Vector3 OnHisSideOfWater(Vector3 place) => wet == 0 ? place : place with
    {
        Y = float.Lerp(place.Y, float.Lerp(Math.Max(place.Y, surface + SurfaceGap), Math.Min(place.Y, surface - SurfaceGap), Soft(dive)),
            Soft(wet)),
    };

    static float Soft(float share) => share * share * (3 - 2 * share);
}
