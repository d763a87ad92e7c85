namespace Veyra.Gameplay.Modules.BigWorld;

public sealed partial class TPSCameraController
{
    /// His feet are so deep when his head goes under, and the view stays so far from the surface, or it would cut through it.
    const float HeadDepth = 1.85f, SurfaceGap = 0.3f;

    /// Above the water while he swims, below it when he dives.
    static Vector3 OnHisSideOfWater(Vector3 place)
    {
        if (PlayerManager.Controller?.WaterDetectionComp is not { IsInWater: true } water)
            return place;
        var surface = water.WaterSurfaceHeight;
        return place with { Y = water.InWaterDepth > HeadDepth ? Math.Min(place.Y, surface - SurfaceGap) : Math.Max(place.Y, surface + SurfaceGap) };
    }
}
