namespace Engine.Drawing;

/// <summary>A texture with RGBA pixels in rows from top to bottom.</summary>
public sealed class Texture : GraphicsResource
{
    /// <summary>Replaces a texture that is missing.</summary>
    public static readonly Texture Missing = MakeMissing();

    public static readonly Texture White = new(1, 1, [255, 255, 255, 255], "white");

    /// <summary>Creates a texture without content. Use Write or Give to fill it.</summary>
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

    /// <summary>Number of mipmap levels, including the full size.</summary>
    public int Levels { get; }

    public bool Repeats { get; init; }

    /// <summary>Whether pixels appear as sharp squares when the texture is enlarged.</summary>
    public bool IsSharp { get; init; }

    /// <summary>Whether cameras draw into the texture.</summary>
    internal bool IsTarget { get; init; }

    /// <summary>Changes a region of the texture. Copies and uploads only that region. Thread-safe.</summary>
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

    /// <summary>Replaces a whole mipmap level without copying. The caller must not change the array afterwards. Thread-safe.</summary>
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
