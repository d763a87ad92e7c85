namespace Engine.Drawing;

/// <summary>Draws frame packets.</summary>
public interface IDrawer : IDisposable
{
    /// <summary>Size in pixels of the window, or of the off-screen picture in its place.</summary>
    Vector2 ScreenSize { get; }

    FrameCounters Counters { get; }

    void Draw(FramePacket packet);

    /// <summary>Returns the last picture of the target, or of the screen if it is null. Waits for the graphics card.</summary>
    Picture Read(RenderTarget? target = null);
}
