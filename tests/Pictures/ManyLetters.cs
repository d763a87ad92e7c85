/*
 * Checks that a text on the screen keeps its picture while thousands of other characters need room
 * in the atlas. The pixels read before the rounds are the reference: a round adds labels, runs the
 * stage so that they are drawn, removes them and compares the new picture.
 */
using Engine.Interface;
using Xunit;

namespace PicturesTests;

public class ManyLetters
{
    /// <summary>The atlas of letters makes room for new ones, and the text on the screen stays as it is.</summary>
    [Fact]
    public void A_text_stays_visible_when_the_atlas_of_letters_overflows()
    {
        Engine.Assets.AssetStore.Open("Content", new Engine.Assets.ContentFolder(PictureTest.BuildContent()));
        Stage.Open(640, 360);
        var root = new Root();
        var text = new Label { Text = "这座城市 Veyra 208" };
        text.Style.FontSize = 40;
        root.Add(text);
        Roots.Show(root);
        Stage.Run(0.1f);
        var before = Graphics.Read().Pixels;
        // A blank picture would pass the comparisons below, so something must be drawn.
        Assert.True(before.Distinct().Count() > 8);
        for (var round = 0; round < 4; round++)
        {
            var others = Enumerable.Range(0, 40).Select(i =>
            {
                // Characters don't repeat between labels or rounds: the last one is 0x4E00 +
                // 15999.
                var other = new Label { Text = string.Concat(Enumerable.Range(0, 100)
                    .Select(k => (char)(0x4E00 + round * 4000 + i * 100 + k))) };
                other.Style.Position = Position.Absolute;
                other.Style.Top = 400;
                root.Add(other);
                return other;
            }).ToArray();
            Stage.Run(0.1f);
            foreach (var other in others)
                root.Remove(other);
            Stage.Run(0.1f);
            Assert.Equal(before, Graphics.Read().Pixels);
        }
        Roots.Hide(root);
    }
}
