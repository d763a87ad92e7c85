namespace Engine.Drawing;

/// <summary>A mesh that can be drawn by any number of renderers.</summary>
public sealed class Mesh : GraphicsResource
{
    /// <summary>Replaces a mesh that is missing or broken.</summary>
    public static readonly Mesh Missing = new(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xFF00FF)), "missing") { IsPlaceholder = true };

    /// <summary>A square with sides of one metre around the origin. Its front faces against the forward axis.</summary>
    public static readonly Mesh Square = new(new MeshBuilder().AddQuad(
        new Vector3(-.5f, -.5f, 0), new Vector3(-.5f, .5f, 0), new Vector3(.5f, .5f, 0), new Vector3(.5f, -.5f, 0),
        new Color32(255, 255, 255)).ToMesh(), "square");

    MeshData data;

    public Mesh(MeshData data, string name = "mesh") : base(name) => this.data = Check(data);

    public MeshData Data
    {
        get => data;
        set
        {
            data = Check(value);
            Version++;
        }
    }

    /// <summary>Returns the data, or a placeholder if it is broken: some graphics drivers crash on an index beyond the buffer.</summary>
    MeshData Check(MeshData given)
    {
        if (FindFault(given) is not { } fault)
            return given;
        Log.Error($"Mesh '{Name}' is broken and shown as a pink box: {fault}. Rebuild the mesh.");
        IsPlaceholder = true;
        return Missing.Data;
    }

    static string? FindFault(MeshData mesh)
    {
        var last = mesh.Indices.Length == 0 ? 0 : mesh.Indices.Max();
        if (last >= mesh.Vertices.Length && mesh.Indices.Length > 0)
            return $"a triangle uses vertex {last}, but there are only {mesh.Vertices.Length} vertices";
        if (mesh.Weights.Length > 0 && mesh.Weights.Length != mesh.Vertices.Length)
            return $"there are {mesh.Weights.Length} bone weights for {mesh.Vertices.Length} vertices";
        foreach (var part in mesh.Parts)
            if (part.FirstIndex < 0 || part.IndexCount < 0 || part.FirstIndex + (long)part.IndexCount > mesh.Indices.Length)
                return $"a part ends at index {part.FirstIndex + (long)part.IndexCount}, but there are only {mesh.Indices.Length} indices";
        return float.IsFinite(mesh.Bounds.Size.LengthSquared()) || mesh.Vertices.Length == 0 ? null : "a vertex has an invalid position";
    }
}
