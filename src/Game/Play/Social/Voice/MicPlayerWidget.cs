namespace Veyra.Play.Social.Voice;

/// <summary>Shows the state of the player's microphone, and the key for push-to-talk.</summary>
public sealed class MicPlayerWidget : UIWidget<MicPlayerWidgetView>
{
    public void SetTalkingColor(Color color) => View.micPlayerImage.Style.BackgroundTint = color;

    public void TogglePressBtnUI(bool show) => View.micKeyImage.IsShown = show;

    public void ToggleMuteMicUI(bool show) => View.micOffImage.IsShown = show;
}
