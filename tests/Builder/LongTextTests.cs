using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Base.Interface;

namespace BuilderTests;

public class LongTextTests
{
    static readonly string[] texts =
    [
        string.Concat(Enumerable.Repeat("一段谁也没有料到会这么长的文字，", 4)),
        string.Concat(Enumerable.Repeat("Unforeseeably long words ", 4)),
    ];

    /// <summary>No text leaves its element or the screen, however long names and messages become.</summary>
    [Fact]
    public void No_text_leaves_its_element_or_the_screen()
    {
        var content = GameContentTests.Build();
        AssetStore.Open("content", new ContentFolder(content));
        Tags.AddFrom(typeof(MButton).Assembly);
        var faults = new SortedSet<string>();
        foreach (var size in new[] { new Vector2(1280, 720), new Vector2(1920, 1080) })
        {
            Graphics.DrawWith(new NullDrawer { ScreenSize = size });
            foreach (var file in Directory.EnumerateFiles(Path.Combine(GameContentTests.Root, "content/UI/Group_PC"), "*.uxml.xml",
                SearchOption.AllDirectories))
                foreach (var text in texts)
                    Check(Path.GetRelativePath(Path.Combine(GameContentTests.Root, "content"), file)[..^".xml".Length], text, faults);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// The texts in documents fit in every language without an ellipsis, also in a small window, where letters are larger.
    /// </summary>
    [Theory]
    [InlineData("zh-CN")]
    [InlineData("zh-TW")]
    [InlineData("en-US")]
    public void All_texts_of_documents_fit_in_every_language(string language)
    {
        AssetStore.Open("content", new ContentFolder(GameContentTests.Build()));
        Tags.AddFrom(typeof(MButton).Assembly);
        var texts = new Dictionary<string, string>();
        var decoder = new Veyra.Config.Decoder { data = AssetStore.Default.Read($"Lang/Lan_{language}.bytes") };
        while (decoder.HasMore)
            texts.Add("#" + decoder.ReadString(), decoder.ReadString());
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = text => texts.GetValueOrDefault(text, text.TrimStart('@'));
        var faults = new SortedSet<string>();
        foreach (var size in new[] { new Vector2(1280, 720), new Vector2(800, 600) })
        {
            Graphics.DrawWith(new NullDrawer { ScreenSize = size });
            foreach (var file in Directory.EnumerateFiles(Path.Combine(GameContentTests.Root, "content/UI/Group_PC"), "*.uxml.xml",
                SearchOption.AllDirectories))
                Check(Path.GetRelativePath(Path.Combine(GameContentTests.Root, "content"), file)[..^".xml".Length], null, faults);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Checks a document. Null as the text keeps the document's own texts.</summary>
    static void Check(string document, string? text, SortedSet<string> faults)
    {
        var made = Layouts.Get(document).Make();
        var look = made.Children[0];
        var isPhone = Is(look, "phone-page", "phone-back");
        using var picture = isPhone ? new RenderTarget(512, 944) : Is(look, "pad-back") ? new RenderTarget(1280, 800) : null;
        var root = new Root { Target = picture, CanvasHeight = isPhone ? 472 : picture?.Height ?? 1080 };
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        Roots.Show(root);
        root.Add(made);
        // Panels fill the screen, or that of the phone or pad. Signs stand around a place, and other widgets take as much as they need.
        if (picture != null || Is(look, "screen"))
        {
            made.Style.Position = Position.Absolute;
            made.Style.Width = Length.Percent(100);
            made.Style.Height = Length.Percent(100);
        }
        if (Is(look, "point", "role-name", "game-round", "map-door", "price-tag"))
        {
            made.Style.Position = Position.Absolute;
            made.Style.Left = Length.Percent(50);
            made.Style.Top = Length.Percent(50);
        }
        var labels = root.Walk().OfType<TextElement>().Where(label => text == null ? label.Text.Length > 0 : IsFilled(label)).ToArray();
        if (text != null)
            foreach (var label in labels)
                label.Text = text;
        Roots.Update();
        foreach (var label in labels)
        {
            var box = label.WorldBox;
            var style = label.Resolved;
            // A scrolling line is cut off by the strip that contains it.
            var isCut = label.IsElided || style.WhiteSpace == WhiteSpace.Normal || label.Parent!.HasClass("running");
            if (text == null && label.IsElided)
                faults.Add($"{document}: '{label.Text}' is cut off");
            else if (!isCut && label.MeasureWidth(label.Text) > label.InnerBox.Width + 1)
                faults.Add($"{document}: {Name(label)} is wider than its element");
            else if (box.X < -1 || box.Right > root.Box.Width + 1)
                faults.Add($"{document}: {Name(label)} extends beyond the screen");
            else if (label.Parent is { } parent && (label.Box.Bottom > parent.Box.Height + 1 || label.Box.Right > parent.Box.Width + 1))
                faults.Add($"{document}: {Name(label)} extends beyond its parent");
        }
        Roots.Hide(root);
    }

    static bool Is(Element look, params string[] classes) => classes.Any(look.HasClass);

    static string Name(Element label) => label.Parent is MLabelPro pro ? pro.Name : label.Name;

    /// <summary>
    /// Returns whether code replaces the text of the label at run time. All other labels keep the text of their document, and so does the
    /// comma between digits.
    /// </summary>
    static bool IsFilled(TextElement label) =>
        label.Text != "," && (label.Name.StartsWith("txt") || label.Parent is MLabelPro && label.Name == "label");
}
