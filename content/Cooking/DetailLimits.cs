using System.Numerics;
using Engine.Drawing;

namespace Content;

/// <summary>
/// Limits for the triangles of a level of detail. They depend on the size that it has on the screen at the distance from which it is shown.
/// </summary>
static class DetailLimits
{
    /// <summary>Height of the screen in pixels.</summary>
    const float ScreenHeight = 720;

    /// <summary>Height in metres that the screen shows at a distance of one metre.</summary>
    const float SeenHeight = 1.1547f;

    /// <summary>Distance in metres from which the finest level of detail is assumed to be seen: the camera hardly comes nearer.</summary>
    const float Nearest = 2.5f;

    /// <summary>
    /// Greatest number of triangles by size on the screen. <c>Pixels</c> is the largest diagonal for which the limit applies.
    /// </summary>
    static readonly (float Pixels, int Triangles)[] limits =
        [(40, 200), (80, 400), (160, 1500), (320, 3200), (640, 8000), (1280, 12_000), (float.MaxValue, 30_000)];

    /// <summary>Returns null if the mesh is within its limit, or a text that describes the excess.</summary>
    internal static string? FindFault(MeshData mesh, float from)
    {
        var pixels = mesh.Bounds.Size.Length() / MathF.Max(from, Nearest) / SeenHeight * ScreenHeight;
        var most = limits.First(limit => pixels <= limit.Pixels).Triangles;
        var triangles = mesh.Indices.Length / 3;
        return triangles <= most ? null
            : $"{triangles:N0} triangles from {from:0} m on, where it is {pixels:0} pixels large: {most:N0} are enough";
    }
}
