/*
 * Loads the city scene behind the title, and turns a click on the canvas into the start of a
 * login. The click counts only when AnnouncementPanel has been shown and the launch state is
 * WaitingLogin. The scene belongs to this panel, which destroys it on closing.
 */
using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Title screen for exhibitions. A click anywhere logs the player in, once the news has been shown.</summary>
public sealed class StartScreenPanel : UIPanel<StartScreenView>
{
    SceneObject? ride;

    /// <summary>
    /// Set by AnnouncementPanel when it is shown.
    /// </summary>
    public bool AnnouncementShown { get; set; }

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        View.chooseServerGroup.IsShown = ServerList.IsOffered;
        View.chooseServerButton.onClick = static () => UIManager.Open<ChooseServerPanel>().Forget();
        View.StartScreenCanvas.On<ClickEvent>(_ => EnterGame());
        CursorManager.ShowCursor();
        ride = await LoaderManager.InstantiateAsync(SplashScreenPanel.Tour);
    }

    protected override Task OnShow()
    {
        AudioManager.PlayMusic("Music_Login");
        return Task.CompletedTask;
    }

    /// <summary>Lets the hint blink.</summary>
    protected override void OnUpdate(float deltaTime) =>
        View.interactLabelPro.Style.Opacity = Math.Clamp(MathF.Sin(3 * (float)Time.Now) + 1, 0, 1);

    protected override void OnClose()
    {
        CursorManager.HideCursor();
        ride.Alive()?.Destroy();
    }

    void EnterGame()
    {
        // Once the login has started the state is no longer WaitingLogin, so further clicks do
        // nothing.
        if (!AnnouncementShown || LaunchManager.GetCurrentState() is not WaitingLogin)
            return;
        LaunchManager.Fire("StartLogin");
        AudioManager.PlayClickButtonSound();
    }
}
