/*
 * Previews a screen size and checks the window after two steps, once with a plain undo and once
 * after caching and saving.
 */
using Xunit;

namespace PicturesTests;

public sealed class DisplayByHand : ByHand
{
    [Fact]
    public void A_new_screen_size_can_be_reverted()
    {
        var control = UserSettingManager.GraphicsControl;
        Assert.False(control.IsDirty());
        control.PreviewResolution(1024, 768);
        Step(2);
        Assert.Equal((1024, 768, true), (WindowWidth, WindowHeight, control.IsDirty()));
        control.UndoResolution();
        Step(2);
        Assert.Equal((1280, 720, false), (WindowWidth, WindowHeight, control.IsDirty()));

        control.PreviewResolution(1024, 768);
        // Caching makes the previewed size the one that an undo returns to, so the window stays
        // 1024 wide below.
        control.CacheResolution();
        UserSettingManager.Save();
        control.UndoResolution();
        Step(2);
        Assert.Equal(1024, WindowWidth);
        Assert.Contains("\"width\":1024", Preferences.GetString("UserSetting"));
    }

    static int WindowWidth => DisplaySettings.Resolution.Width;

    static int WindowHeight => DisplaySettings.Resolution.Height;
}
