using System.Runtime.CompilerServices;
using Engine.Drawing;
using Jitter2.Collision.Shapes;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>
/// A collider with the triangles of a mesh, which are solid from their front side. On a rigid body it uses the convex hull.
/// </summary>
public sealed class MeshCollider : Collider
{
    static readonly ConditionalWeakTable<MeshData, TriangleMesh> meshes = [];

    public Mesh? Mesh { get; set => Change(ref field, value); }

    private protected override IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale)
    {
        if (Mesh is not { IsPlaceholder: false } mesh || mesh.Data.Indices.Length == 0)
            return [];
        if (Body != null)
            return [new ConvexHullShape(Triangles(mesh.Data, scale))];
        // Most meshes are used many times at their original scale, so those triangles are cached.
        var triangles = Vector3.DistanceSquared(scale, Vector3.One) < 1e-6f
            ? meshes.GetValue(mesh.Data, static data => new TriangleMesh(Triangles(data, Vector3.One), true))
            : new TriangleMesh(Triangles(mesh.Data, scale), true);
        return Enumerable.Range(0, triangles.Indices.Length).Select(index => new MeshTriangle(triangles, index));
    }

    static JTriangle[] Triangles(MeshData data, Vector3 scale)
    {
        var triangles = new JTriangle[data.Indices.Length / 3];
        for (var i = 0; i < triangles.Length; i++)
            triangles[i] = new JTriangle(Corner(i * 3), Corner(i * 3 + 1), Corner(i * 3 + 2));
        return triangles;

        JVector Corner(int index) => (data.Vertices[data.Indices[index]].Position * scale).ToJitter();
    }
}
