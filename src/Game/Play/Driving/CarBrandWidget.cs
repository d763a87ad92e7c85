/*
 * Fades the widget in when the data is set, counts the time in OnUpdate and then fades it out.
 * Both fades share one tween.
 */
namespace Veyra.Play.Driving;

/// <summary>Shows the logo of the vehicle's maker for some seconds.</summary>
public sealed class CarBrandWidget : UIWidget<CarBrandWidgetView>
{
    const float ShowDuration = 4, FadeInTime = 1, FadeOutTime = 0.5f;

    Tweener? tween;
    float timePassed;
    bool isShown;

    public void SetCarBrandWidgetData(Vehicle car)
    {
        isShown = true;
        Fade(0, 1, FadeInTime);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The time includes the fade-in: 1 second of fading in, about 3 at full opacity, then 0.5
        // of fading out.
        if (!isShown || (timePassed += deltaTime) <= ShowDuration)
            return;
        timePassed = 0;
        isShown = false;
        Fade(1, 0, FadeOutTime);
    }

    protected override void OnClear() => tween?.Stop();

    void Fade(float from, float to, float time)
    {
        // Stops the previous fade so that two tweens don't both write the opacity.
        tween?.Stop();
        tween = Tween.CreateAndPlay(from, to, time).SetEase(EaseType.QuartOut).OnUpdate(value => RootElement!.Style.Opacity = value.Value);
    }
}
