namespace Engine.Drawing;

/// Draws nothing: for tests of logic and for machines without graphics.
public sealed class NullDrawer : IDrawer
{
    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    public FrameCounters Counters => default;

    /// What would have been drawn last.
    public FramePacket? Last { get; private set; }

    public void Draw(FramePacket packet) => Last = packet;

    public Picture Read(RenderTarget? target = null)
    {
        var (width, height) = (target?.Width ?? (int)ScreenSize.X, target?.Height ?? (int)ScreenSize.Y);
        return new Picture(width, height, new byte[width * height * 4]);
    }

    public void Dispose() { }
}
