/*
 * Checks that a changed style sheet reaches elements already on the stage, and that a missing one
 * gives a single warning while the rest of the layout works.
 */
using Engine.Assets;
using Engine.Interface;
using Engine;
using Xunit;

namespace EngineTests;

public class LayoutReloadTests
{
    [Fact]
    public void A_saved_style_sheet_is_applied_at_once_and_a_missing_one_is_reported()
    {
        var warnings = new List<string>();
        Log.Written += (_, text, _) => warnings.Add(text);
        var stage = new InterfaceStage();
        stage.Assets.Add("UI/a.css", "text", "#box { width: 10px }");
        // b.css is never added, which causes the one warning.
        stage.Assets.Add("UI/a.uxml", "text", "<Layout styles='a.css b.css'><Element name='box'/></Layout>");
        var box = Layouts.Get("UI/a.uxml").Make();
        stage.Root.Add(box);
        stage.Step();
        Assert.Equal(10, box.Children[0].Box.Width);
        Assert.Equal("There is no file 'UI/b.css': the interface shows a placeholder.", Assert.Single(warnings));

        stage.Assets.Add("UI/a.css", "text", "#box { width: 20px }");
        AssetStore.Default.Refresh();
        // The new sheet may take several frames to arrive. If it never did, this loop would not
        // end.
        while (box.Children[0].Box.Width == 10)
            stage.Step();
        Assert.Equal(20, box.Children[0].Box.Width);
    }
}
