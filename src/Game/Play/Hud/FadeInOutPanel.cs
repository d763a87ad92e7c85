namespace Veyra.Play.Hud;

/// <summary>Covers the whole screen with a colour.</summary>
public sealed class FadeInOutPanel : UIPanel<FadeInOutView>
{
    /// <summary>How much the colour covers of the screen, from 0 to 1.</summary>
    public float Opacity { get; private set; }

    public void SetColor(Color color, float opacity) => Lay(true, color, opacity);

    public void ClearColor() => Lay(false, Color.Clear, 0);

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        ClearColor();
        return Task.CompletedTask;
    }

    void Lay(bool isShown, Color color, float opacity)
    {
        if (!HasView)
            return;
        Opacity = opacity;
        RootElement!.IsShown = isShown;
        View.FadeInOutCanvas.Style.BackgroundColor = color;
        View.FadeInOutCanvas.Style.Opacity = opacity;
    }
}
