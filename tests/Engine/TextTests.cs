/*
 * Lays out, measures and paints text in many scripts. Layout happens in the stage's Step, so the
 * tests set text and style first, step, and then read the height, from which the number of lines
 * follows. MeasureWidth is asked directly, and the last test leaves out labels and draws shaped
 * text into a bitmap to compare pixels.
 */
using Engine.Interface;
using Xunit;

namespace EngineTests;

public class TextTests
{
    readonly InterfaceStage stage = new();

    /// <summary>
    /// There is nothing to assert: a case passes if no step throws. Among the texts are an empty
    /// one, right-to-left script, joined emoji, halves of surrogate pairs and markup with an
    /// invalid colour.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("\n\n")]
    [InlineData("word")]
    [InlineData("你好，世界。Hello, world!")]
    [InlineData("مرحبا بالعالم Hello")]
    [InlineData("ไทย हिन्दी 👩‍🚀🇨🇳")]
    [InlineData("\uD83D broken \uDC00\0\t\u200D")]
    [InlineData("<color=#FF0000>red</color> <color=nonsense> </color>")]
    public void Any_text_of_any_length_is_laid_out_in_any_width(string text)
    {
        // Each text is tried as it is and repeated 2000 times, in four widths from zero up, with
        // and without wrapping.
        foreach (var shown in new[] { text, string.Concat(Enumerable.Repeat(text + " ", 2000)) })
            foreach (var width in new[] { 0f, 1, 30, 400 })
                foreach (var wraps in new[] { WhiteSpace.Normal, WhiteSpace.Nowrap })
                {
                    var label = stage.Add(new Label { Text = shown, IsRich = true }, 0, 0, width, 100);
                    label.Style.WhiteSpace = wraps;
                    label.Style.Set(StyleProperty.TextOverflow, new StyleValue(1));
                    stage.Step();
                    stage.Root.Remove(label);
                }
    }

    [Fact]
    public void Lines_break_at_spaces_and_beside_chinese_characters()
    {
        var label = new Label { Text = "one two 三四五" };
        stage.Root.Add(label);
        stage.Step();
        // With no width set the text takes one line, so this is the unit for the heights below.
        var lineHeight = label.Box.Height;
        // The extra 1 keeps rounding from pushing the last character to the next line.
        label.Style.Width = label.MeasureWidth("one two ") + 1;
        stage.Step();
        Assert.Equal(2 * lineHeight, label.Box.Height, 0.1);
        label.Style.Width = label.MeasureWidth("one two 三") + 1;
        stage.Step();
        Assert.Equal(2 * lineHeight, label.Box.Height, 0.1);
        // The lines are now one, two, 三四 and 五.
        label.Style.Width = label.MeasureWidth("三四") + 1;
        stage.Step();
        Assert.Equal(4 * lineHeight, label.Box.Height, 0.1);
        // The lines are 一, 二。 and 三. A punctuation mark can't begin a line, so the character before it moves with it.
        label.Text = "一二。三";
        stage.Step();
        Assert.Equal(3 * lineHeight, label.Box.Height, 0.1);
    }

    /// <summary>Hebrew letters, a heart and a face come from other fonts, if the machine has them.</summary>
    [Fact]
    public void Letters_of_other_fonts_do_not_move_their_neighbours()
    {
        var label = stage.Add(new Label(), 0, 0, 100, 100);
        string[] parts = ["你好 ", "שלום", "❤\uFE0F", " Hello", "😀"];
        // The font changes at the borders of the parts, so measuring the whole text must give the
        // same width as adding up its pieces.
        Assert.Equal(parts.Sum(label.MeasureWidth), label.MeasureWidth(string.Concat(parts)), 0.1);
    }

    /// <summary>Both forms are in the same font.</summary>
    [Fact]
    public void Shared_characters_have_the_forms_of_the_language()
    {
        var mainland = Paint("zh-CN");
        var taiwan = Paint("zh-TW");
        Assert.Contains(mainland, static pixel => pixel != 0);
        Assert.NotEqual(mainland, taiwan);
        // Going back to the first language must bring back the same pixels, so nothing shaped for
        // the other one may be reused.
        Assert.Equal(mainland, Paint("zh-CN"));

        static byte[] Paint(string language)
        {
            // The language is shared by all fonts and must be set before the text is shaped.
            Font.Language = language;
            using var picture = new SkiaSharp.SKBitmap(200, 60);
            using var canvas = new SkiaSharp.SKCanvas(picture);
            using var white = new SkiaSharp.SKPaint { Color = SkiaSharp.SKColors.White };
            Font.Default[FontWeight.Normal].Shape("返骨令", 40, 0).Draw(canvas, 0, 3, 5, 45, white);
            return picture.Bytes;
        }
    }
}
