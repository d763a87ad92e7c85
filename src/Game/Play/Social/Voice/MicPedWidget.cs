using Engine.Interface;

namespace Veyra.Play.Social.Voice;

/// <summary>Shows beside another player whether he is speaking or muted.</summary>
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
