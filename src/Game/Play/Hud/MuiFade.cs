namespace Veyra.Play.Hud;

/// <summary>Fades the screen to black and back.</summary>
public static class MuiFade
{
    const float Unseen = 0.01f;

    /// <summary>The fade that is running; null if none.</summary>
    static Tweener? fading;
    static Action? ended;

    extension(MuiUtil)
    {
        public static void RefreshScreenFadeInOut(Color color, float opacity)
        {
            if (!UIManager.TryGetPanel<FadeInOutPanel>(PanelEnum.FadeInOut, out var panel))
                return;
            if (MathF.Abs(opacity) < Unseen)
                panel!.ClearColor();
            else
                panel!.SetColor(color, opacity);
        }

        public static void ShowBlackFadeIn(float duration, Action? fadeInEndCallBack = null) => Fade(1, duration, fadeInEndCallBack);

        public static void HideBlackFadeOut(float duration, Action? fadeOutEndCallBack = null) => Fade(0, duration, fadeOutEndCallBack);
    }

    /// <summary>
    /// Starts a fade from the current opacity, so that a dark screen stays dark. A fade that is still running ends at once, and its
    /// callback is called now.
    /// </summary>
    static void Fade(float to, float duration, Action? end)
    {
        while (fading != null)
            End();
        ended = end;
        var from = UIManager.TryGetPanel<FadeInOutPanel>(PanelEnum.FadeInOut, out var panel) ? panel!.Opacity : 0;
        if (duration > 0)
            fading = Tween.CreateAndPlay(from, to, duration)
                .OnUpdate(static value => MuiUtil.RefreshScreenFadeInOut(Color.Black, value.Value))
                .OnEnd(_ => End(to));
        else
            End(to);
    }

    static void End(float? opacity = null)
    {
        var (last, then) = (fading, ended);
        (fading, ended) = (null, null);
        last?.Stop();
        if (opacity is { } reached)
            MuiUtil.RefreshScreenFadeInOut(Color.Black, reached);
        then?.Invoke();
    }
}
