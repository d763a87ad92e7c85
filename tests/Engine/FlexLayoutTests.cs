/*
 * Builds small element trees from style strings, lays them out and compares the resulting boxes as
 * text. Make parses a style string into an element, Lay puts the tree under a root of 1000 × 1000
 * and runs the layout, and Describe turns a box into a string. Boxes change in Lay alone, so a
 * test that alters a style must call it again before it reads them.
 */
using System.Numerics;
using Engine.Interface;
using Engine;
using Xunit;

namespace EngineTests;

/// <summary>Expected boxes are given as left, top, width and height, in the order of the document.</summary>
public class FlexLayoutTests
{
    /// <summary>
    /// In the first case 250 px are left beside the fixed child and are shared 1:2, giving 83.3 and
    /// 166.7. In the second the children are 100 px too wide; the last two shrink in proportion to
    /// their widths, by 66.7 and 33.3.
    /// </summary>
    [Theory]
    [InlineData("width: 300px; height: 100px; flex-direction: row", "width: 50px|flex-grow: 1|flex-grow: 2",
        "0,0,50,100|50,0,83.3,100|133.3,0,166.7,100")]
    [InlineData("width: 100px; height: 100px; flex-direction: row", "width: 80px; flex-shrink: 0|width: 80px|width: 40px",
        "0,0,80,100|80,0,13.3,100|93.3,0,6.7,100")]
    [InlineData("width: 300px; height: 100px; align-items: center; justify-content: space-between",
        "width: 50%; height: 20px|width: 40px; height: 20px; margin: 0 0 10px 20px",
        "75,0,150,20|140,70,40,20")]
    [InlineData("width: 100px; height: 200px; flex-direction: row; flex-wrap: wrap; gap: 10px; align-items: flex-start",
        "width: 45px; height: 20px|width: 45px; height: 30px|width: 45px; height: 20px",
        "0,0,45,20|55,0,45,30|0,40,45,20")]
    [InlineData("width: 200px; height: 100px; padding: 10px; border-width: 5px",
        "position: absolute; right: 0; bottom: 10%; width: 50%; height: 20px|"
        + "position: absolute; left: 0; right: 0; top: 0; bottom: 0|height: 10px",
        "100,66,95,20|5,5,190,90|15,15,170,10")]
    [InlineData("width: 200px; height: 100px; flex-direction: row-reverse", "width: 20px|width: 30px; display: none|width: 40px; top: 5px",
        "180,0,20,100|hidden|140,5,40,100")]
    [InlineData("width: 200px; height: 10px; flex-direction: row; justify-content: center",
        "width: 20px|width: 30px; margin-left: auto|width: 40px", "0,0,20,10|130,0,30,10|160,0,40,10")]
    public void Children_are_placed_by_their_styles(string parent, string children, string expected)
    {
        var box = Make(parent);
        foreach (var child in children.Split('|'))
            box.Add(Make(child));
        Lay(box);

        // A child with display: none has NaN as its X; it keeps its place in the text as "hidden".
        Assert.Equal(expected, string.Join('|', box.Children.Select(child => float.IsNaN(child.Box.X) ? "hidden" : Describe(child.Box))));
    }

    [Fact]
    public void A_box_is_as_large_as_its_content()
    {
        // Without flex-start the row would be stretched to the full width instead of fitting its
        // content.
        var outer = Make("align-items: flex-start");
        var row = Make("flex-direction: row; padding: 4px");
        outer.Add(row);
        row.Add(Make("width: 20px; height: 30px; margin-right: 6px"));
        row.Add(Make("width: 20px; height: 10px"));
        Lay(outer);
        // The width is 4 + 20 + 6 + 20 + 4 = 54, the height 4 + 30 + 4 = 38.
        Assert.Equal("0,0,54,38", Describe(row.Box));

        row.Children[1].Style.Height = 50;
        Assert.Equal("0,0,54,38", Describe(row.Box));
        Lay(outer);
        Assert.Equal("0,0,54,58", Describe(row.Box));
    }

    [Theory]
    [InlineData("position: absolute; max-width: 100px; flex-direction: row")]
    [InlineData("max-width: 100px; flex-direction: row; align-self: flex-start")]
    public void A_box_of_limited_width_is_as_high_as_its_wrapped_content(string style)
    {
        // Two items of 45 px fit into 100 px and the third wraps, which makes two lines of 20 px.
        var outer = Make("");
        var box = Make(style);
        outer.Add(box);
        var wrapped = Make("flex-direction: row; flex-wrap: wrap; flex-shrink: 1");
        box.Add(wrapped);
        for (var i = 0; i < 3; i++)
            wrapped.Add(Make("width: 45px; height: 20px"));
        Lay(outer);
        Assert.Equal((100, 40), (box.Box.Width, box.Box.Height));
    }

    /// <summary>
    /// A fault in a style string fails the test at once, so a typing error can't pass as a layout
    /// result.
    /// </summary>
    static Element Make(string style) =>
        new() { WrittenStyle = StyleSheetReader.ReadDeclarations(style, 0, style.Length, (_, fault) => Assert.Fail(fault)) };

    static void Lay(Element element)
    {
        // A second call finds the root from the first one and lays the same tree out again.
        if (element.Root is not { } root)
        {
            root = new Root();
            root.Add(element);
        }
        StyleResolver.Update(root);
        FlexLayout.Run(root, new Vector2(1000, 1000));
    }

    /// <summary>
    /// The invariant culture keeps decimal commas from mixing with the commas between the numbers.
    /// </summary>
    static string Describe(Rect box) => FormattableString.Invariant($"{box.X:0.#},{box.Y:0.#},{box.Width:0.#},{box.Height:0.#}");
}
