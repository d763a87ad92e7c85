namespace Veyra.Play.Hud;

/// The screen goes dark and comes back.
public static class MuiFade
{
    const float Unseen = 0.01f;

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

        public static void ShowBlackFadeIn(float duration, Action? fadeInEndCallBack = null) => Fade(0, 1, duration, fadeInEndCallBack);

        public static void HideBlackFadeOut(float duration, Action? fadeOutEndCallBack = null) => Fade(1, 0, duration, fadeOutEndCallBack);

        static void Fade(float from, float to, float duration, Action? end)
        {
            if (duration <= 0)
                End(null);
            else
                Tween.CreateAndPlay(from, to, duration).OnUpdate(static value => RefreshScreenFadeInOut(Color.Black, value.Value))
                    .OnEnd(End);

            void End(TweenValue? _)
            {
                RefreshScreenFadeInOut(Color.Black, to);
                end?.Invoke();
            }
        }
    }
}
