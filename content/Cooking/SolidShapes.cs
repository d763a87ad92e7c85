/*
 * Turns boxes and meshes into solids in world of the given matrix. A box that still stands upright
 * after the transform becomes one prism, an outline in x and z with two heights. A tilted box
 * becomes twelve triangles, and a mesh becomes one face per triangle.
 */
using System.Numerics;
using Core.Ways;
using Engine.Drawing;

namespace Content;

/// <summary>Adds shapes of the engine to a list of solids.</summary>
public static class SolidShapes
{
    /// <summary>Triangles of a box. Each bit of a corner's number is its side along one axis.</summary>
    static readonly int[] boxFaces =
        [0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 7, 5, 1, 3, 7, 0, 2, 3, 0, 3, 1, 4, 7, 6, 4, 5, 7];

    public static void AddBox(this SolidList list, Bounds box, bool isWater = false) => list.AddBox(box, Matrix4x4.Identity, isWater);

    public static void AddBox(this SolidList list, Bounds box, in Matrix4x4 matrix, bool isWater = false)
    {
        // Bit 0 picks the side along x, bit 1 along y and bit 2 along z, so corner 5 has the
        // greatest x and z but the least y.
        var corners = new Vector3[8];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Vector3.Transform(new Vector3((i & 1) != 0 ? box.Max.X : box.Min.X, (i & 2) != 0 ? box.Max.Y : box.Min.Y,
                (i & 4) != 0 ? box.Max.Z : box.Min.Z), matrix);
        // These four elements mix height with x or z. If they are near zero, as after a turn about
        // y, walls stay vertical and the top level.
        var isUpright = MathF.Abs(matrix.M21) + MathF.Abs(matrix.M23) + MathF.Abs(matrix.M12) + MathF.Abs(matrix.M32) < 1e-4f;
        if (isUpright)
            list.Prisms.Add(new SolidPrism(new Outline([Flat(corners[0]), Flat(corners[1]), Flat(corners[5]), Flat(corners[4])]),
                corners[0].Y,
                corners[2].Y, isWater));
        else
            for (var i = 0; i < boxFaces.Length; i += 3)
                list.Faces.Add(new SolidFace(corners[boxFaces[i]], corners[boxFaces[i + 1]], corners[boxFaces[i + 2]]));
    }

    public static void AddMesh(this SolidList list, MeshData mesh, in Matrix4x4 matrix)
    {
        // One or two indices left over at the end are ignored.
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
            list.Faces.Add(new SolidFace(At(i, matrix), At(i + 1, matrix), At(i + 2, matrix)));

        Vector3 At(int index, in Matrix4x4 matrix) => Vector3.Transform(mesh.Vertices[mesh.Indices[index]].Position, matrix);
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
