/*
 * Finds where a ray crosses the plane of one triangle, as corner A plus shares u and v of the
 * edges to B and C, and tests the ranges of these shares.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>
/// A triangle of a mesh that rays also hit slightly outside its edges, so that no ray slips through between two triangles.
/// </summary>
sealed class MeshTriangle(TriangleMesh mesh, int index) : TriangleShape(mesh, index)
{
    /// <summary>
    /// A share of the edge length, not metres: on an edge of 10 m it is 0.1 mm.
    /// </summary>
    const float Rim = 1e-5f;

    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        normal = default;
        lambda = 0;
        ref readonly var corners = ref Mesh.Indices[Index];
        var a = Mesh.Vertices[corners.IndexA].ToNumerics();
        var ab = Mesh.Vertices[corners.IndexB].ToNumerics() - a;
        var ac = Mesh.Vertices[corners.IndexC].ToNumerics() - a;
        var way = direction.ToNumerics();
        var across = Vector3.Cross(ab, ac);
        var towards = -Vector3.Dot(way, across);
        // Rays from behind or parallel to the plane miss, as do triangles without area. This also
        // keeps zero out of the divisions below.
        if (towards <= 0)
            return false;
        var start = origin.ToNumerics() - a;
        var turned = Vector3.Cross(start, way);
        var u = Vector3.Dot(ac, turned) / towards;
        var v = -Vector3.Dot(ab, turned) / towards;
        lambda = Vector3.Dot(start, across) / towards;
        // The edge from B to C lies at u + v = 1.
        if (lambda < 0 || u < -Rim || v < -Rim || u + v > 1 + Rim)
            return false;
        normal = Vector3.Normalize(across).ToJitter();
        return true;
    }
}
