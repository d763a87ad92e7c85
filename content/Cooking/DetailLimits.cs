using System.Numerics;
using Engine.Drawing;

namespace Content;

/// How many triangles a level of detail may have, by the size that it has on the screen where it begins to be shown.
static class DetailLimits
{
    /// A screen is so many pixels high, and shows so many metres of height at a distance of one metre.
    const float ScreenHeight = 720, SeenHeight = 1.1547f;

    /// The nearest that a player comes to what has no finer level.
    const float Nearest = 2.5f;

    /// Pixels from one corner of the thing to the opposite one, and the most triangles up to that size.
    static readonly (float Pixels, int Triangles)[] limits =
        [(40, 200), (80, 400), (160, 1500), (320, 3000), (640, 8000), (1280, 12_000), (float.MaxValue, 30_000)];

    /// Null if the mesh is light enough.
    internal static string? FindFault(MeshData mesh, float from)
    {
        var pixels = mesh.Bounds.Size.Length() / MathF.Max(from, Nearest) / SeenHeight * ScreenHeight;
        var most = limits.First(limit => pixels <= limit.Pixels).Triangles;
        var triangles = mesh.Indices.Length / 3;
        return triangles <= most ? null
            : $"{triangles:N0} triangles from {from:0} m on, where it is {pixels:0} pixels large: {most:N0} are enough";
    }
}
