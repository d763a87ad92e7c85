using System.Numerics;
using Content.Screens;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Base.Interface;

namespace BuilderTests;

public class ScreenTests
{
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
