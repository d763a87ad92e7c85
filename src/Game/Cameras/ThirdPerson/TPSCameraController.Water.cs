using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

public sealed partial class TPSCameraController
{
    /// His feet are so deep when his head goes under, and the view stays so far from the surface, or it would cut through it.
    const float HeadDepth = 1.85f, SurfaceGap = 0.3f;

    /// Seconds in which it goes through the surface after him.
    const float DiveTime = 0.25f;

    /// From 0 above the water to 1 below it.
    float dive;

    /// Above the water while he swims, below it when he dives.
    Vector3 OnHisSideOfWater(Vector3 place)
    {
        if (PlayerManager.Controller?.WaterDetectionComp is not { IsInWater: true } water)
        {
            dive = 0;
            return place;
        }
        var (surface, change) = (water.WaterSurfaceHeight, Time.Delta / DiveTime);
        dive = Math.Clamp(dive + (water.InWaterDepth > HeadDepth ? change : -change), 0, 1);
        return place with { Y = float.Lerp(Math.Max(place.Y, surface + SurfaceGap), Math.Min(place.Y, surface - SurfaceGap), dive * dive * (3 - 2 * dive)) };
    }
}
