namespace Engine.Drawing;

/// Triangles that can be drawn. One mesh serves any number of renderers.
public sealed class Mesh(MeshData data, string name = "mesh") : GraphicsResource(name)
{
    /// Stands in for a mesh that is missing.
    public static readonly Mesh Missing = new(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xFF00FF)), "missing") { IsPlaceholder = true };

    MeshData data = data;

    public MeshData Data
    {
        get => data;
        set
        {
            data = value;
            Version++;
        }
    }
}
