namespace Veyra.Play.Wardrobe;

/// <summary>Shows the mood of a character as an icon.</summary>
public sealed class MoodIconWidget : UIWidget<MoodIconWidgetView>
{
    public void Show() => RootElement!.IsShown = true;

    public void Hide() => RootElement!.IsShown = false;
}
