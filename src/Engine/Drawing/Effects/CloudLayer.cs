namespace Engine.Drawing;

/// <summary>Draws the layer of clouds that covers the sky as far as Daylight.Overcast says.</summary>
public sealed class CloudLayer : Behaviour
{
    /// <summary>Metres between two vertices of the layer. The same value is in Overcast.glsl.</summary>
    const int Step = 64;

    const int Steps = 40;
    const float Height = 300;

    static readonly Material material = new("Overcast") { Blend = Blend.Alpha, IsTwoSided = true };
    static Mesh? mesh;

    protected override void Awake()
    {
        var layer = Object.Add<MeshRenderer>();
        layer.Mesh = mesh ??= MakeMesh();
        layer.Material = material;
        layer.Shadows = ShadowMode.None;
    }

    /// <summary>Keeps the layer around the camera; otherwise it would be skipped as out of view.</summary>
    protected override void LateUpdate()
    {
        if (Camera.Main is { } camera)
            Transform.Position = camera.Transform.Position;
    }

    static Mesh MakeMesh()
    {
        const int row = Steps + 1;
        var vertices = new Vertex[row * row];
        var indices = new List<uint>();
        for (var i = 0; i < vertices.Length; i++)
        {
            vertices[i].Position = new Vector3((i % row - Steps / 2) * Step, Height, (i / row - Steps / 2) * Step);
            if (i % row < Steps && i / row < Steps)
                indices.AddRange((uint)i, (uint)(i + row), (uint)(i + row + 1), (uint)i, (uint)(i + row + 1), (uint)(i + 1));
        }
        return new Mesh(new MeshData { Vertices = vertices, Indices = [.. indices] }, "cloud layer");
    }
}
