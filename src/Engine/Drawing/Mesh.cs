namespace Engine.Drawing;

/// Triangles that can be drawn. One mesh serves any number of renderers.
public sealed class Mesh(MeshData data, string name = "mesh") : GraphicsResource(name)
{
    /// Stands in for a mesh that is missing.
    public static readonly Mesh Missing = new(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xFF00FF)), "missing") { IsPlaceholder = true };

    /// One metre wide and high, around its middle, seen from against the forward axis.
    public static readonly Mesh Square = new(new MeshBuilder().AddQuad(
        new Vector3(-.5f, -.5f, 0), new Vector3(-.5f, .5f, 0), new Vector3(.5f, .5f, 0), new Vector3(.5f, -.5f, 0), new Color32(255, 255, 255)).ToMesh(), "square");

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
