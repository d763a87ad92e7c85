using System.Runtime.InteropServices;
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>An element that shows a text.</summary>
public class TextElement : Element
{
    /// <summary>Smallest font size in pixels. Smaller text would be unreadable in small windows.</summary>
    const float SmallestPixels = 12;

    readonly TextBlock block = new();

    /// <summary>
    /// Cached glyphs of a plain text. The next two fields tell for which corner, scale and generation of the atlas they are valid.
    /// </summary>
    List<Letter>? letters;
    Vector2 lettersCorner;
    (float Scale, int Generation) lettersFor;

    RichText rich = RichText.Empty;
    string text = "";
    bool isRich;

    public virtual string Text
    {
        get => text;
        set => ShowText(value, notify: true);
    }

    /// <summary>True if colour tags in the text are interpreted.</summary>
    public bool IsRich
    {
        get => isRich;
        set
        {
            if (isRich == value)
                return;
            isRich = value;
            Renew();
        }
    }

    /// <summary>True if the text was cut off with an ellipsis.</summary>
    public bool IsElided => block.IsCut;

    protected internal override bool HasOwnSize => ChildList.Count == 0;

    protected internal override bool IsPainted => text.Length > 0;

    protected internal override Color? PaintedColor =>
        rich.HasColors || this[P.TextShadowColor].Color.A > 0 ? null : this[P.Color].Color;

    protected internal override Rect PaintedArea
    {
        get
        {
            var area = TextArea;
            // Some glyphs extend beyond their line, and shadows beyond the glyphs.
            var reach = FontSize * 0.3f + (this[P.TextShadowColor].Color.A > 0 ? this[P.TextShadow].Numbers.Z * 1.5f + 4 : 0);
            return new Rect(area.X - reach, area.Y - reach, area.Width + 2 * reach, area.Height + 2 * reach);
        }
    }

    /// <summary>Returns the width of another text on a single line, in the font of this element.</summary>
    public float MeasureWidth(string other) => Face.Shape(other, FontSize, this[P.LetterSpacing].Number).Width;

    /// <summary>Sets the text. With <paramref name="notify"/>, a <see cref="ValueChangedEvent{T}"/> is sent.</summary>
    public void ShowText(string? newText, bool notify)
    {
        newText ??= "";
        if (newText == text)
            return;
        var old = text;
        text = newText;
        Renew();
        if (notify && Root != null)
            EventTravel.SendLater(this, new ValueChangedEvent<string>(old, newText));
    }

    protected internal override Vector2 MeasureOwn(float width) => Lines.Fit(width, Wraps, HasEllipsis);

    protected internal override void Paint(Painter painter)
    {
        var area = TextArea;
        var align = (TextAlign)this[P.TextAlign].Number;
        var shadow = this[P.TextShadowColor].Color;
        if (shadow.A > 0)
        {
            var way = this[P.TextShadow].Numbers;
            using var blur = SkiaSharp.SKImageFilter.CreateBlur(way.Z / 2, way.Z / 2);
            using var layer = new SkiaSharp.SKPaint { ImageFilter = blur };
            painter.Canvas.SaveLayer(layer);
            block.Draw(painter.Canvas, area with { X = area.X + way.X, Y = area.Y + way.Y }, align, shadow);
            painter.Canvas.Restore();
        }
        block.Draw(painter.Canvas, area, align, PaintedColor == null ? this[P.Color].Color : Core.Color.White);
    }

    /// <summary>Composes text of a single colour from glyphs of the atlas. Other text is painted.</summary>
    internal override void WritePicture(ref QuadWriter to)
    {
        if (PaintedColor is not { } color || FontSize * to.Scale > Letters.LargestSize)
        {
            letters = null;
            base.WritePicture(ref to);
            return;
        }
        if (letters == null)
        {
            ReleasePicture();
            letters = [];
            lettersFor = default;
        }
        if (lettersFor != (to.Scale, Letters.Generation))
        {
            lettersFor = (to.Scale, Letters.Generation);
            var area = TextArea;
            lettersCorner = PaintedArea.Position;
            letters.Clear();
            block.Place(letters, area with { X = area.X - lettersCorner.X, Y = area.Y - lettersCorner.Y },
                (TextAlign)this[P.TextAlign].Number, to.Scale);
        }
        to.AddLetters(CollectionsMarshal.AsSpan(letters), lettersCorner, color);
    }

    private protected override void ForgetPicture()
    {
        base.ForgetPicture();
        lettersFor = default;
    }

    private protected TextBlock Lines
    {
        get
        {
            block.Set(rich, Face, FontSize, this[P.LetterSpacing].Number, this[P.LineHeight].Number);
            return block;
        }
    }

    float FontSize => Root is { Target: null, PixelsPerUnit: > 0 and var scale }
        ? MathF.Max(this[P.FontSize].Number, SmallestPixels / scale) : this[P.FontSize].Number;

    FontFace Face => ((Font?)this[P.Font].Object ?? Interface.Font.Default)[(FontWeight)this[P.FontWeight].Number];

    bool Wraps => this[P.WhiteSpace].Number == 0;

    bool HasEllipsis => this[P.TextOverflow].Number != 0;

    /// <summary>The area of the lines within the element.</summary>
    private protected Rect TextArea
    {
        get
        {
            var inner = InnerBox;
            var size = Lines.Fit(inner.Width, Wraps, HasEllipsis);
            var above = (VerticalAlign)this[P.VerticalAlign].Number switch
            {
                VerticalAlign.Middle => (inner.Height - size.Y) / 2,
                VerticalAlign.Bottom => inner.Height - size.Y,
                _ => 0,
            };
            // Text that neither wraps nor is cut off may extend beyond the element.
            var over = MathF.Max(size.X - inner.Width, 0);
            var left = (TextAlign)this[P.TextAlign].Number switch { TextAlign.Center => over / 2, TextAlign.Right => over, _ => 0 };
            return new Rect(inner.X - left, inner.Y + above, inner.Width + over, size.Y);
        }
    }

    void Renew()
    {
        rich = new RichText(text, isRich);
        MarkLayout();
        MarkPaint();
    }

    protected internal override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        IsRich = from.Flag("enable-rich-text", true);
        Text = from.Text("text");
    }
}
