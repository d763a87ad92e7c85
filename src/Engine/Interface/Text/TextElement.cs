using System.Runtime.InteropServices;
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// An element that shows a text.
public class TextElement : Element
{
    /// Nobody reads smaller letters, however small the window is.
    const float SmallestPixels = 12;

    readonly TextBlock block = new();

    /// Of a plain text, seen from this corner, for these pixels and from this generation of the atlas.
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

    /// Understands colour tags in the text.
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

    /// The text is longer than the element and ends in an ellipsis.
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
            // Some letters reach over their line, and shadows over the letters.
            var reach = FontSize * 0.3f + (this[P.TextShadowColor].Color.A > 0 ? this[P.TextShadow].Numbers.Z * 1.5f + 4 : 0);
            return new Rect(area.X - reach, area.Y - reach, area.Width + 2 * reach, area.Height + 2 * reach);
        }
    }

    /// The width of a text in this element's letters, on one line.
    public float MeasureWidth(string other) => Face.Shape(other, FontSize, this[P.LetterSpacing].Number).Width;

    /// Without an event, nothing hears of it.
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

    /// What is of one colour is put together from letters; all else is painted.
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

    /// Where the lines stand within the element.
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
            // Text that is wider than the element and neither wraps nor ends earlier stands over its edges.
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
