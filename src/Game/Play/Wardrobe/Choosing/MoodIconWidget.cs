using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// How somebody feels.
public sealed class MoodIconWidget : UIWidget<MoodIconWidgetView>
{
    public void Show() => RootElement!.Style.Display = Display.Flex;

    public void Hide() => RootElement!.Style.Display = Display.None;
}
