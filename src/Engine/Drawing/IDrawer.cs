namespace Engine.Drawing;

/// Turns frame packets into pictures.
public interface IDrawer : IDisposable
{
    /// The size of the window or of what stands for it, in pixels.
    Vector2 ScreenSize { get; }

    FrameCounters Counters { get; }

    void Draw(FramePacket packet);

    /// What was drawn last, into the target or else to the screen. Waits for the graphics card.
    Picture Read(RenderTarget? target = null);
}
