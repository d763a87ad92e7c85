using System.Numerics;
using System.Xml.Linq;
using Content.Screens;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Base.Interface;

namespace BuilderTests;

public class ScreenTests
{
    /// <summary>"@F" is F on a keyboard and another name on each gamepad. Any other name must be hidden on one of them.</summary>
    [Fact]
    public void Keys_are_named_after_the_device_in_use()
    {
        var screens = Path.Combine(GameContentTests.Root, "content/UI/Group_PC");
        foreach (var file in Directory.EnumerateFiles(screens, "*.uxml.xml", SearchOption.AllDirectories))
            foreach (var key in XDocument.Load(file).Descendants())
                if ($"{key.Attribute("class")?.Value} ".Split(' ') is var classes && classes.Contains("key")
                    && !classes.Contains("for-keys") && !classes.Contains("for-pads")
                    && (key.Attribute("text") ?? key.Attribute("value"))?.Value is { Length: > 0 } name)
                    Assert.True(name[0] == '@' || char.IsDigit(name[0]), $"{Path.GetFileName(file)} always shows the key {name}.");
    }

    /// <summary>A screen without a design must open all the same.</summary>
    [Fact]
    public void The_draft_of_each_screen_has_all_elements_that_the_program_uses()
    {
        Tags.AddFrom(typeof(MButton).Assembly);
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(1920, 1080) });
        var root = new Root();
        Roots.Show(root);
        foreach (var screen in ScreenTable.Instance.All)
        {
            var tree = new LayoutDocument(screen.Name, ScreenDraft.Make(screen), Fail).MakeBare(Fail);
            root.Add(tree);
            Roots.Update();
            foreach (var entry in screen.Elements)
                Assert.Contains(tree.Walk(), element => element.Name == entry[2] && element.IsA(entry[1])
                    && !float.IsNaN(element.Box.Width));
            root.Remove(tree);

            void Fail(int line, string fault) => Assert.Fail($"{screen.Name}({line}): {fault}");
        }
    }
}
