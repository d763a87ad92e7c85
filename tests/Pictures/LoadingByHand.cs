/*
 * Opens three loading panels in turn and drives them with progress events, then checks their
 * labels and whether a notification is visible during and after loading.
 */
using Engine.Interface;
using Xunit;

namespace PicturesTests;

public sealed class LoadingByHand : ByHand
{
    [Fact]
    public void Each_loading_screen_shows_the_progress()
    {
        Check<LoadingNewPanel>();
        Check<LoadingPanel>();
        Check<LoadingGameModePanel>();
    }

    void Check<T>() where T : UIPanel, new()
    {
        var opening = UIManager.Open<T>();
        WaitFor(opening);
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, 70f);
        // The lower value comes second, yet the label must still read 70%: progress may not run
        // backwards.
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, 20f);
        Step(60);
        var panel = opening.Result!;
        Assert.Equal("70%", panel.RootElement!.Find<MLabelPro>("txtpro-value")!.value);
        Assert.NotEqual("", panel.RootElement.Find<MLabelPro>("txtpro-hint")!.value);
        // Notifications would cover the older loading screens, so those hide them until they close.
        MuiUtil.ShowNotification("later", autoHide: false);
        Step();
        var note = UIManager.RootView.Find("widget-notification")!;
        Assert.Equal(panel is LoadingNewPanel, IsSeen(note));
        WaitFor(UIManager.Close(panel));
        Step();
        Assert.True(IsSeen(note));
    }

    /// <summary>
    /// Climbs through the parents, since a hidden ancestor hides the element too. Passing the root,
    /// where the parent is null, counts as seen.
    /// </summary>
    static bool IsSeen(Element? element) => element == null || element.Resolved.Display != Display.None && IsSeen(element.Parent);
}
