namespace Engine.Drawing;

/// A picture that cameras draw into and materials or interface layers can show.
public sealed class RenderTarget(int width, int height, string name = "target") : IDisposable
{
    public int Width => Texture.Width;

    public int Height => Texture.Height;

    /// Grows with each change of the interface that is drawn into it.
    public int Version { get; internal set; }

    public Texture Texture { get; } = new(width, height, name) { IsTarget = true };

    public void Dispose() => Texture.Dispose();
}
