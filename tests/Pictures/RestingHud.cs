/*
 * Checks the HUD of a player on the test ground in three parts that share one opened HUD: its
 * layout at several screen sizes, the hints for keys, and the clock. The hints depend on the jumps
 * made so far, so another jump before that part would change its result.
 */
using Engine.Interface;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The HUD while nothing happens.</summary>
public class RestingHud
{
    static Root Root => UIManager.RootView;

    [Fact]
    public void The_hud_leaves_the_middle_free_teaches_keys_in_turn_and_shows_the_time()
    {
        var content = PictureTest.BuildContent();
        Stage.Open();
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        // Opening goes on while frames pass, so the loop steps the game until the task is
        // complete.
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Stage.Step(1 / 60d);
        foreach (var (width, height) in new[] { (1280, 720), (1920, 1080), (2560, 1080) })
        {
            ((OpenGlDrawer)Stage.Drawer).ScreenSize = new Vector2(width, height);
            TestGround.Hold("", 1);
            // Assert.All passes on an empty list, so this makes sure that there is something to
            // check.
            Assert.True(Graphics.Interface.Count > 20);
            Assert.All(Graphics.Interface.Where(static quad => quad is { Opacity: > 0, Tint.A: > 0 }), quad =>
            {
                // A quad without a size of its own is as large as its source rectangle.
                var size = quad.Size == default ? new Vector2(quad.Source.Z, quad.Source.W) : quad.Size;
                var (from, to) = (Vector2.Transform(default, quad.Place).X, Vector2.Transform(size, quad.Place).X);
                // At a width of 1280, a quad must end before 427 or begin after 853.
                Assert.True(to < width / 3f || from > width * 2 / 3f, $"{from:0} to {to:0} of {width}");
            });
        }

        // The hint for jumping stays after the first and second jump and goes after the third.
        // Only then does the one for dodging take its place, while crouching still waits.
        foreach (var isKnown in new[] { false, false, true })
        {
            Assert.True(IsShown("btn-jump"));
            Assert.False(IsShown("btn-dodge"));
            TestGround.Hold("Space", 0.1);
            TestGround.Hold("", 1.5);
            Assert.Equal(!isKnown, IsShown("btn-jump"));
        }
        Assert.True(IsShown("btn-dodge"));
        Assert.False(IsShown("btn-crouch"));

        // The clock rounds down: 18.8 hours are 18:48 and show as 18:40, and 12.4 hours are 12:24
        // and show as 12:20.
        foreach (var (hour, shown) in new[] { (12f, "12:00"), (18.8f, "18:40"), (0, "00:00"), (12.4f, "12:20") })
        {
            DayTimeManager.DayTimeInit((int)(hour * 3600), 24);
            TestGround.Hold("", 0.1);
            Assert.Equal(shown, Root.Find<MLabel>("txt-time")!.text);
        }
    }

    static bool IsShown(string name)
    {
        // An element is also hidden when one of its ancestors is, so the whole chain of parents is
        // checked.
        for (var element = Root.Find(name); element != null; element = element.Parent)
            if (element.Resolved.Display == Display.None)
                return false;
        return true;
    }
}
