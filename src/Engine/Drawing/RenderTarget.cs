namespace Engine.Drawing;

/// <summary>A texture that cameras draw into. Materials and the interface can show it.</summary>
public sealed class RenderTarget(int width, int height, string name = "target") : IDisposable
{
    public int Width => Texture.Width;

    public int Height => Texture.Height;

    /// <summary>Increases with each change of the interface that is drawn into this target.</summary>
    public int Version { get; internal set; }

    public Texture Texture { get; } = new(width, height, name) { IsTarget = true };

    public void Dispose() => Texture.Dispose();
}
