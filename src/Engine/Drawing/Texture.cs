namespace Engine.Drawing;

/// A picture on the graphics card. Rows run from top to bottom, pixels are RGBA.
public sealed class Texture : GraphicsResource
{
    /// Stands in for a texture that is missing.
    public static readonly Texture Missing = MakeMissing();

    public static readonly Texture White = new(1, 1, [255, 255, 255, 255], "white");

    /// Empty until something is written into it.
    public Texture(int width, int height, string name = "texture", int levels = 1) : base(name)
    {
        Width = width;
        Height = height;
        Levels = levels;
    }

    public Texture(int width, int height, ReadOnlySpan<byte> pixels, string name = "texture") : this(width, height, name) =>
        Write(0, 0, width, height, pixels);

    public int Width { get; }

    public int Height { get; }

    /// Itself and its smaller sizes.
    public int Levels { get; }

    public bool Repeats { get; init; }

    /// Shows its pixels as squares when it is enlarged.
    public bool IsSharp { get; init; }

    /// A picture that a camera draws.
    internal bool IsTarget { get; init; }

    /// Changes a region. Only its bytes are copied and later uploaded. From any thread.
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> pixels, int bytesPerRow = 0, int level = 0)
    {
        var levelWidth = Math.Max(Width >> level, 1);
        var levelHeight = Math.Max(Height >> level, 1);
        if (x < 0 || y < 0 || x + width > levelWidth || y + height > levelHeight || level >= Levels)
            throw new ArgumentOutOfRangeException(nameof(x),
                $"{x}, {y}, {width} x {height} at level {level} lies outside of '{Name}', {Width} x {Height}.");
        if (width > 0 && height > 0)
            TextureWrites.Add(this, x, y, width, height, pixels, bytesPerRow == 0 ? width * 4 : bytesPerRow, level);
    }

    /// A whole level, of which the caller won't touch the pixels any more. From any thread.
    public void Give(byte[] pixels, int level)
    {
        var (width, height) = (Math.Max(Width >> level, 1), Math.Max(Height >> level, 1));
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"Level {level} of '{Name}' has {width} x {height} pixels, not {pixels.Length / 4}.",
                nameof(pixels));
        TextureWrites.Add(this, width, height, pixels, level);
    }

    static Texture MakeMissing()
    {
        byte[] pink = [255, 0, 255, 255], dark = [40, 40, 40, 255];
        return new Texture(2, 2, [.. pink, .. dark, .. dark, .. pink], "missing") { IsPlaceholder = true, IsSharp = true, Repeats = true };
    }
}
