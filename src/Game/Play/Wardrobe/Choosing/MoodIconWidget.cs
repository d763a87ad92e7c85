using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// How somebody feels.
[StandIn("screens that tell it")]
public sealed class MoodIconWidget : UIWidget<MoodIconWidgetView>
{
    public void Show() => RootElement!.Style.Display = Display.Flex;

    public void Hide() => RootElement!.Style.Display = Display.None;
}
