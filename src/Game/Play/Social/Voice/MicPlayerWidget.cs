using Engine.Interface;

namespace Veyra.Play.Social.Voice;

/// The player's own microphone: whether he is heard, and the key that he must hold to speak.
public sealed class MicPlayerWidget : UIWidget<MicPlayerWidgetView>
{
    public void SetTalkingColor(Color color) => View.micPlayerImage.Style.BackgroundTint = color;

    public void TogglePressBtnUI(bool show) => View.micKeyImage.Style.Display = show ? Display.Flex : Display.None;

    public void ToggleMuteMicUI(bool show) => View.micOffImage.Style.Display = show ? Display.Flex : Display.None;
}
