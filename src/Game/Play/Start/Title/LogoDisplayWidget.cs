namespace Veyra.Play.Start;

/// <summary>The game's name, animated piece by piece.</summary>
public sealed class LogoDisplayWidget : UIWidget<LogoDisplayWidgetView>
{
    public void PlayShowMotion()
    {
        foreach (var part in new[] { "Bg", "Icon", "Text1", "Text2" })
            TryPlay($"ShowLogoDisplay{part}");
    }
}
