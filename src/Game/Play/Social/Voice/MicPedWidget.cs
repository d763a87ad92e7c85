namespace Veyra.Play.Social.Voice;

/// <summary>Shows beside another player whether he is speaking or muted.</summary>
public sealed class MicPedWidget : UIWidget<MicPedWidgetView>
{
    public void ToggleMuteUI(bool show)
    {
        if (show)
            RootElement!.IsShown = true;
        View.micOffImage.IsShown = show;
    }

    public void ToggleSpeakerUI(bool show) => RootElement!.IsShown = show;

    protected override Task OnCreate()
    {
        View.micKeyImage.IsShown = false;
        return Task.CompletedTask;
    }
}
