namespace Engine.Drawing;

/// <summary>The simulation steps for rings on the water in one frame.</summary>
sealed class RippleWork
{
    internal bool IsRunning;
    internal int Steps;

    /// <summary>Cells by which the simulated area has moved since the last frame.</summary>
    internal Vector2 Shift;

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to the simulated area, from 0 to 1.</summary>
    internal Vector4 Place;

    /// <summary>Places where the water is stirred: position and radius in cells, and the height in metres in W.</summary>
    internal readonly List<Vector4> Stirred = new(ShallowWater.Most);

    /// <summary>Boxes that stop the rings: middle and half size in cells, and the direction of the width.</summary>
    internal readonly List<(Vector4 Box, Vector2 Along)> Obstacles = new(ShallowWater.MostObstacles);

    internal void Clear()
    {
        Obstacles.Clear();
        Stirred.Clear();
        Steps = 0;
        Shift = default;
        Place = default;
    }
}
