namespace Engine.Drawing;

/// A picture that cameras draw into and materials or interface layers can show.
public sealed class RenderTarget(int width, int height, string name = "target") : IDisposable
{
    public int Width => Texture.Width;

    public int Height => Texture.Height;

    public Texture Texture { get; } = new(width, height, name) { IsTarget = true };

    public void Dispose() => Texture.Dispose();
}
