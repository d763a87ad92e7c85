using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Base of everything that can be the background image of an element.</summary>
public abstract class ElementPicture
{
    /// <summary>Size of the picture in pixels; 0 if the picture has no size of its own or isn't loaded yet.</summary>
    public virtual Vector2 Size => Vector2.Zero;

    internal abstract void Write(QuadWriter to, Element element, Rect box, float radius);

    /// <summary>Returns the part of the texture and the area of the box that it covers, for the given sizing mode.</summary>
    private protected static (Vector4 Source, Rect Area) Fit(Vector2 size, Rect box, BackgroundSize how)
    {
        var source = new Vector4(0, 0, size.X, size.Y);
        if (how == BackgroundSize.Fill || size.X <= 0 || size.Y <= 0 || box.Width <= 0 || box.Height <= 0)
            return (source, box);
        var (x, y) = (box.Width / size.X, box.Height / size.Y);
        if (how == BackgroundSize.Contain)
        {
            var shown = size * MathF.Min(x, y);
            return (source, new Rect(box.X + (box.Width - shown.X) / 2, box.Y + (box.Height - shown.Y) / 2, shown.X, shown.Y));
        }
        var seen = box.Size / MathF.Max(x, y);
        return (new Vector4((size.X - seen.X) / 2, (size.Y - seen.Y) / 2, seen.X, seen.Y), box);
    }

    private protected static void Write(QuadWriter to, Element element, Texture texture, Rect box, float radius, bool isStraight)
    {
        var (source, area) = Fit(new Vector2(texture.Width, texture.Height), box,
            (BackgroundSize)element[StyleProperty.BackgroundSize].Number);
        to.AddTexture(texture, source, area, element[StyleProperty.BackgroundTint].Color, element[StyleProperty.BackgroundSlice].Numbers, 1,
            isStraight, radius);
    }
}
