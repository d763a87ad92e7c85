namespace Engine.Drawing;

/// <summary>Draws nothing. Used by tests of game logic and on machines without graphics.</summary>
public sealed class NullDrawer : IDrawer
{
    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    public FrameCounters Counters => default;

    /// <summary>The last packet passed to Draw.</summary>
    public FramePacket? Last { get; private set; }

    public void Draw(FramePacket packet) => Last = packet;

    public Picture Read(RenderTarget? target = null)
    {
        var (width, height) = (target?.Width ?? (int)ScreenSize.X, target?.Height ?? (int)ScreenSize.Y);
        return new Picture(width, height, new byte[width * height * 4]);
    }

    public void Dispose() { }
}
