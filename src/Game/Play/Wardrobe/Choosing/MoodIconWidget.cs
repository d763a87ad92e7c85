using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows the mood of a character as an icon.</summary>
public sealed class MoodIconWidget : UIWidget<MoodIconWidgetView>
{
    public void Show() => RootElement!.Style.Display = Display.Flex;

    public void Hide() => RootElement!.Style.Display = Display.None;
}
