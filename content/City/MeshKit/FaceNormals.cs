namespace City.MeshKit;

/// <summary>
/// Gives corners without a normal the mean normal of the faces around them, weighted by area. Faces of another shape, and those turned by
/// more than 50 degrees, are ignored: large faces stay flat, and narrow ones between them blend.
/// </summary>
static class FaceNormals
{
    const float LeastCosine = 0.643f;

    /// <summary>Distance in metres below which two corners count as the same place.</summary>
    const float Grain = 0.0005f;

    internal static Vector3[] Find(List<Corner> corners)
    {
        var faces = new Vector3[corners.Count / 3];
        var around = new Dictionary<(int, int, int, int), List<int>>();
        for (var i = 0; i < corners.Count; i++)
        {
            if (i % 3 == 0)
                faces[i / 3] = Vector3.Cross(corners[i + 1].Position - corners[i].Position, corners[i + 2].Position - corners[i].Position);
            if (corners[i].Normal != Vector3.Zero)
                continue;
            var key = KeyOf(corners[i]);
            if (!around.TryGetValue(key, out var list))
                around[key] = list = [];
            list.Add(i / 3);
        }

        var normals = new Vector3[corners.Count];
        for (var i = 0; i < normals.Length; i++)
            normals[i] = corners[i].Normal != Vector3.Zero ? corners[i].Normal : Mean(faces, faces[i / 3], around[KeyOf(corners[i])]);
        return normals;
    }

    static Vector3 Mean(Vector3[] faces, Vector3 own, List<int> around)
    {
        var sum = Vector3.Zero;
        foreach (var face in around)
            if (Vector3.Dot(own, faces[face]) >= LeastCosine * own.Length() * faces[face].Length())
                sum += faces[face];
        return Vector3.Normalize(sum);
    }

    static (int, int, int, int) KeyOf(in Corner corner) =>
        (Grains(corner.Position.X), Grains(corner.Position.Y), Grains(corner.Position.Z), corner.Shape);

    static int Grains(float value) => (int)MathF.Round(value / Grain);
}
