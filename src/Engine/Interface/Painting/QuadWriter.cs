using Engine.Drawing;
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>
/// Walks a tree and creates its quads in drawing order: shadow, background, picture, border, the element's own painting, then its children.
/// Cached paintings are reused.
/// </summary>
ref struct QuadWriter(List<InterfaceQuad> quads, float scale, Vector2 screen, RenderTarget? target)
{
    Matrix3x2 place = Matrix3x2.CreateScale(scale);
    float opacity = 1;
    Vector4 clip = new(0, 0, screen.X, screen.Y);
    RoundClip round, outerRound;

    /// <summary>Pixels for each unit of the canvas.</summary>
    internal readonly float Scale => scale;

    internal void Write(Element element)
    {
        if (element[P.Display].Number != 0)
            return;
        var faded = opacity * Math.Clamp(element[P.Opacity].Number, 0, 1);
        if (faded <= 0 || float.IsNaN(element.Box.Width))
            return;
        var outer = (place, opacity, clip, round, outerRound);
        place = element.ToParent * place;
        opacity = faded;
        if (element[P.Visibility].Number == 0)
            WriteOwn(element);
        if (element.ChildList.Count > 0)
        {
            if (element[P.Overflow].Number != 0)
                Cut(element);
            if (clip.X < clip.Z && clip.Y < clip.W)
                foreach (var child in element.ChildList)
                    Write(child);
        }
        (place, opacity, clip, round, outerRound) = outer;
    }

    /// <summary>Returns true if a part of the area is inside the clip rectangle.</summary>
    internal readonly bool Sees(Rect area)
    {
        var (min, max) = OnScreen(area);
        return min.X < clip.Z && min.Y < clip.W && max.X > clip.X && max.Y > clip.Y;
    }

    /// <summary>Returns the area on the screen, with both axes from 0 to 1.</summary>
    internal readonly Rect ShareOfScreen(Rect area)
    {
        var (min, max) = OnScreen(area);
        return Rect.Between(min / screen, max / screen);
    }

    /// <summary>Adds a tile that was painted at this resolution. Rounds its position to whole pixels.</summary>
    internal readonly void AddPixels(Tile tile, Vector2 corner, Color tint)
    {
        var at = Vector2.Transform(corner, place);
        if (IsPlain)
            at = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        Add(new InterfaceQuad(tile.Texture, tile.Source, Axes(at)) { Tint = tint });
    }

    /// <summary>Adds glyphs that were painted at this resolution. Rounds their position to whole pixels.</summary>
    internal readonly void AddLetters(ReadOnlySpan<Letter> letters, Vector2 corner, Color tint)
    {
        var at = Vector2.Transform(corner, place);
        if (IsPlain)
            at = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        var axes = Axes(default);
        foreach (ref readonly var letter in letters)
        {
            var there = at + Vector2.Transform(letter.Place, axes);
            // Skips lines outside the clip rectangle, which may be most of a long text.
            if (IsPlain && (there.Y > clip.W || there.Y + letter.Source.W < clip.Y))
                continue;
            Add(new InterfaceQuad(letter.Texture, letter.Source, axes with { M31 = there.X, M32 = there.Y }) { Tint = tint });
        }
    }

    /// <summary>Adds a texture that covers an area of the element. The slices are in texels.</summary>
    internal void AddTexture(Texture texture, Vector4 source, Rect area, Color tint, Vector4 slices = default, float sliceScale = 1,
        bool isStraight = true, float radius = 0)
    {
        if (!Sees(area))
            return;
        var (corner, size, axes) = Fold(area);
        var outer = (round, outerRound);
        if (radius > 0)
            Round(area, radius);
        Add(new InterfaceQuad(texture, source, axes with { M31 = corner.X, M32 = corner.Y })
        {
            Size = size, Tint = tint, Slices = slices, SliceScale = sliceScale * scale, IsStraight = isStraight,
        });
        (round, outerRound) = outer;
    }

    void WriteOwn(Element element)
    {
        var stretched = place;
        var box = Unstretch(element.Box.Size);
        var radius = MathF.Min(element[P.BorderRadius].Length.OrZero(box.Width), MathF.Min(box.Width, box.Height) / 2);
        var shadow = element[P.BoxShadowColor].Color;
        if (shadow.A > 0)
        {
            var way = element[P.BoxShadow].Numbers;
            AddSkin(Skins.Shadow(radius * scale, way.Z * scale), box with { X = way.X, Y = way.Y }, shadow);
        }
        var color = element[P.BackgroundColor].Color;
        if (color.A > 0)
            AddSkin(Skins.Box(radius * scale), box, color);
        if (element[P.BackgroundImage].Object is ElementPicture picture)
            picture.Write(this, element, box, radius);
        WriteBorder(element, box, radius);
        var outline = element[P.OutlineColor].Color;
        if (outline.A > 0)
        {
            var width = element[P.Outline].Numbers.X;
            var reach = element[P.Outline].Numbers.X + element[P.Outline].Numbers.Y;
            AddSkin(Skins.Frame((radius + reach) * scale, new Vector4(MathF.Max(MathF.Round(width * scale), 1))),
                new Rect(-reach, -reach, box.Width + 2 * reach, box.Height + 2 * reach), outline);
        }
        place = stretched;
        if (element.IsPainted)
            element.WritePicture(ref this);
    }

    /// <summary>Adds the border. Sides of the same colour are combined into one frame.</summary>
    readonly void WriteBorder(Element element, Rect box, float radius)
    {
        var widths = Vector4.Zero;
        for (var side = 0; side < 4; side++)
            if (element[P.BorderLeftWidth + side].Length.OrZero(box.Width) is > 0 and var width)
                widths[side] = MathF.Max(MathF.Round(width * scale), 1);
        for (var side = 0; side < 4; side++)
        {
            var color = element[P.BorderLeftColor + side].Color;
            var same = Vector4.Zero;
            for (var other = side; other < 4; other++)
                if (element[P.BorderLeftColor + other].Color == color)
                {
                    same[other] = widths[other];
                    widths[other] = 0;
                }
            if (color.A > 0 && same != default)
                AddSkin(Skins.Frame(radius * scale, same), box, color);
        }
    }

    internal readonly void AddSkin(in Skin skin, Rect area, Color tint)
    {
        var (corner, size, axes) = Fold(area);
        var over = new Vector2(skin.Overhang);
        corner -= over.X * new Vector2(axes.M11 + axes.M21, axes.M12 + axes.M22);
        Add(new InterfaceQuad(skin.Tile.Texture, skin.Tile.Source, axes with { M31 = corner.X, M32 = corner.Y })
            { Size = size + 2 * over, Tint = tint, Slices = skin.Slices });
    }

    readonly void Add(in InterfaceQuad quad)
    {
        var size = quad.Size == default ? new Vector2(quad.Source.Z, quad.Source.W) : quad.Size;
        var (x, y) = (new Vector2(quad.Place.M11, quad.Place.M12) * size.X, new Vector2(quad.Place.M21, quad.Place.M22) * size.Y);
        var min = quad.Place.Translation + Vector2.Min(x, Vector2.Zero) + Vector2.Min(y, Vector2.Zero);
        var max = quad.Place.Translation + Vector2.Max(x, Vector2.Zero) + Vector2.Max(y, Vector2.Zero);
        // Skips quads that are completely outside the clip rectangle.
        if (size.X <= 0 || size.Y <= 0 || min.X >= clip.Z || min.Y >= clip.W || max.X <= clip.X || max.Y <= clip.Y)
            return;
        quads.Add(quad with { Opacity = opacity, Clip = clip, Round = round, OuterRound = outerRound, Target = target });
    }

    /// <summary>True if the element is neither rotated nor scaled, so that its edges can be rounded to whole pixels.</summary>
    readonly bool IsPlain => place.M12 == 0 && place.M21 == 0 && MathF.Abs(place.M11 - scale) < 1e-4f
        && MathF.Abs(place.M22 - scale) < 1e-4f;

    readonly Matrix3x2 Axes(Vector2 at) => new(place.M11 / scale, place.M12 / scale, place.M21 / scale, place.M22 / scale, at.X, at.Y);

    /// <summary>Returns the upper left corner on the screen, the size in pixels, and the directions of the axes.</summary>
    readonly (Vector2 Corner, Vector2 Size, Matrix3x2 Axes) Fold(Rect area)
    {
        var corner = Vector2.Transform(area.Position, place);
        var size = area.Size * scale;
        if (!IsPlain)
            return (corner, size, Axes(Vector2.Zero));
        var end = corner + size;
        corner = new Vector2(MathF.Round(corner.X), MathF.Round(corner.Y));
        return (corner, new Vector2(MathF.Round(end.X), MathF.Round(end.Y)) - corner, Matrix3x2.Identity);
    }

    /// <summary>Replaces uneven scaling by a different size, so that the corners of a stretched gauge stay round.</summary>
    Rect Unstretch(Vector2 size)
    {
        var (x, y) = (new Vector2(place.M11, place.M12), new Vector2(place.M21, place.M22));
        var lengthX = x.Length();
        var lengthY = y.Length();
        if (lengthX == 0 || lengthY == 0)
            return default;
        var longer = MathF.Max(lengthX, lengthY);
        if (MathF.Min(lengthX, lengthY) < longer - 1e-4f)
        {
            size *= new Vector2(lengthX, lengthY) / longer;
            (x, y) = (x * (longer / lengthX), y * (longer / lengthY));
            place = new Matrix3x2(x.X, x.Y, y.X, y.Y, place.M31, place.M32);
        }
        return new Rect(0, 0, size.X, size.Y);
    }

    readonly (Vector2 Min, Vector2 Max) OnScreen(Rect area)
    {
        var a = Vector2.Transform(area.Position, place);
        var x = new Vector2(place.M11, place.M12) * area.Width;
        var y = new Vector2(place.M21, place.M22) * area.Height;
        return (a + Vector2.Min(x, Vector2.Zero) + Vector2.Min(y, Vector2.Zero), a + Vector2.Max(x, Vector2.Zero)
            + Vector2.Max(y, Vector2.Zero));
    }

    /// <summary>Clips the children at the edge of the element.</summary>
    void Cut(Element element)
    {
        var box = new Rect(0, 0, element.Box.Width, element.Box.Height);
        var (min, max) = OnScreen(box);
        clip = new Vector4(MathF.Max(clip.X, MathF.Round(min.X)), MathF.Max(clip.Y, MathF.Round(min.Y)),
            MathF.Min(clip.Z, MathF.Round(max.X)), MathF.Min(clip.W, MathF.Round(max.Y)));
        var radius = MathF.Min(element[P.BorderRadius].Length.OrZero(box.Width), MathF.Min(box.Width, box.Height) / 2);
        if (radius > 0 || place.M12 != 0)
            Round(box, radius);
    }

    /// <summary>Adds a rounded clip. Only the two innermost are kept.</summary>
    void Round(Rect box, float radius)
    {
        var (x, y) = (new Vector2(place.M11, place.M12), new Vector2(place.M21, place.M22));
        var middle = Vector2.Transform(box.Center, place);
        var half = new Vector2(x.Length() * box.Width, y.Length() * box.Height) / 2;
        if (round.Radius > 0)
            outerRound = round;
        round = new RoundClip(new Vector4(middle - half, middle.X + half.X, middle.Y + half.Y), MathF.Max(radius * x.Length(), 0.5f),
            MathF.Atan2(x.Y, x.X));
    }
}
