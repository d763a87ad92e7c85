using Engine.Interface;

namespace Veyra.Play.Social.Voice;

/// A microphone beside another player: he speaks, or can't be heard.
public sealed class MicPedWidget : UIWidget<MicPedWidgetView>
{
    public void ToggleMuteUI(bool show)
    {
        if (show)
            RootElement!.Style.Display = Display.Flex;
        View.micOffImage.Style.Display = show ? Display.Flex : Display.None;
    }

    public void ToggleSpeakerUI(bool show) => RootElement!.Style.Display = show ? Display.Flex : Display.None;

    protected override Task OnCreate()
    {
        View.micKeyImage.Style.Display = Display.None;
        return Task.CompletedTask;
    }
}
