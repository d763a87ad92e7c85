namespace Veyra.Play.Start;

/// The game's name, which comes in piece by piece.
public sealed class LogoDisplayWidget : UIWidget<LogoDisplayWidgetView>
{
    public void PlayShowMotion()
    {
        foreach (var part in new[] { "Bg", "Icon", "Text1", "Text2" })
            TryPlay($"ShowLogoDisplay{part}");
    }
}
