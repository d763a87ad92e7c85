using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Collects the copies that features draw with Graphics.DrawInstanced for the current camera.</summary>
sealed class InstancedDraws
{
    internal readonly record struct Draw(Mesh Mesh, int Part, Material Material, ValueRange Values, bool CastsShadow, int First, int Count);

    readonly List<Matrix4x4> places = [];

    internal List<Draw> All { get; } = [];

    /// <summary>A hash of all copies that cast shadows. If it changes, the shadow map is out of date.</summary>
    internal int ShadowMark { get; private set; }

    internal void Clear()
    {
        places.Clear();
        All.Clear();
        ShadowMark = 0;
    }

    internal void Add(Mesh mesh, int part, Material material, ValueRange values, bool castsShadow, ReadOnlySpan<Matrix4x4> copies)
    {
        All.Add(new Draw(mesh, part, material, values, castsShadow, places.Count, copies.Length));
        places.AddRange(copies);
        if (castsShadow)
            ShadowMark = HashCode.Combine(ShadowMark, mesh.Id, copies.Length);
    }

    internal ReadOnlySpan<Matrix4x4> PlacesOf(in Draw draw) => CollectionsMarshal.AsSpan(places).Slice(draw.First, draw.Count);
}
