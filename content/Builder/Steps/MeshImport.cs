using System.Numerics;
using Engine.Drawing;
using SharpGLTF.Schema2;

namespace Content.Steps;

/// <summary>
/// Gathers the triangles of a model. Models are right-handed and the game is left-handed, so x is negated and each triangle is reversed.
/// The first word of a material's name is the kind of its surface, such as "Paint red"; all others are matte.
/// </summary>
sealed class MeshImport
{
    readonly List<Vertex> vertices = [];
    readonly List<BoneWeights> weights = [];
    readonly SortedDictionary<int, List<uint>> indicesByMaterial = [];

    public void Add(Node node)
    {
        // A skinned mesh is placed by its bones, not by its own node.
        var toModel = node.Skin == null ? node.WorldMatrix : Matrix4x4.Identity;
        foreach (var primitive in node.Mesh.Primitives)
            Add(primitive, toModel);
    }

    public MeshData ToMesh()
    {
        if (vertices.Count == 0)
            throw new InvalidDataException("the model shows no triangles");
        if (weights.Count != 0 && weights.Count != vertices.Count)
            throw new InvalidDataException("some meshes of the model are attached to bones and some aren't");
        var first = 0;
        var parts = new List<MeshPart>();
        foreach (var part in indicesByMaterial.Values)
        {
            parts.Add(new MeshPart(first, part.Count));
            first += part.Count;
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indicesByMaterial.Values.SelectMany(part => part)],
            Parts = [.. parts], Weights = [.. weights] };
    }

    void Add(MeshPrimitive primitive, Matrix4x4 toModel)
    {
        var start = (uint)vertices.Count;
        var positions = Read("POSITION")!.AsVector3Array();
        var normals = Read("NORMAL")?.AsVector3Array() ?? throw new InvalidDataException("the model has no normals: export them too");
        var uvs = Read("TEXCOORD_0")?.AsVector2Array();
        var colors = Read("COLOR_0")?.AsColorArray();
        var surface = SurfaceOf(primitive.Material?.Name);
        var tint = primitive.Material?.FindChannel("BaseColor")?.Color ?? Vector4.One;
        for (var i = 0; i < positions.Count; i++)
            vertices.Add(new Vertex
            {
                Position = Mirror(Vector3.Transform(positions[i], toModel)),
                Normal = Mirror(Vector3.Normalize(Vector3.TransformNormal(normals[i], toModel))),
                Uv = uvs?[i] ?? Vector2.Zero,
                Color = ToColor(tint * (colors?[i] ?? Vector4.One)),
                Surface = surface,
            });
        if (Read("JOINTS_0")?.AsVector4Array() is { } joints && Read("WEIGHTS_0")?.AsVector4Array() is { } shares)
            for (var i = 0; i < joints.Count; i++)
                weights.Add(ToWeights(joints[i], shares[i]));

        var material = primitive.Material?.LogicalIndex ?? -1;
        var part = indicesByMaterial.TryGetValue(material, out var known) ? known : indicesByMaterial[material] = [];
        foreach (var (a, b, c) in primitive.GetTriangleIndices())
            part.AddRange([start + (uint)a, start + (uint)c, start + (uint)b]);

        Accessor? Read(string attribute) => primitive.GetVertexAccessor(attribute);
    }

    static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

    static Surface SurfaceOf(string? materialName) =>
        Enum.TryParse<SurfaceKind>(materialName?.Split(' ')[0], ignoreCase: true, out var kind) ? new Surface(kind) : default;

    /// <summary>Converts a linear colour to sRGB.</summary>
    static Color32 ToColor(Vector4 light) => new(ToByte(light.X), ToByte(light.Y), ToByte(light.Z));

    static byte ToByte(float light) => (byte)MathF.Round(MathF.Pow(Math.Clamp(light, 0, 1), 1 / 2.2f) * 255);

    /// <summary>Returns the weights as bytes that add up to 255. The first takes the rounding error.</summary>
    static BoneWeights ToWeights(Vector4 bones, Vector4 shares)
    {
        shares /= Math.Max(shares.X + shares.Y + shares.Z + shares.W, 1e-6f);
        var second = (byte)(shares.Y * 255);
        var third = (byte)(shares.Z * 255);
        var fourth = (byte)(shares.W * 255);
        return new BoneWeights((byte)bones.X, (byte)bones.Y, (byte)bones.Z, (byte)bones.W, (byte)(255 - second - third - fourth), second,
            third, fourth);
    }
}
