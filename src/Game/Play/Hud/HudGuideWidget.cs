namespace Veyra.Play.Hud;

/// <summary>Base class for a text that is shown for ten seconds.</summary>
public abstract class HudGuideWidget<TView> : UIWidget<TView> where TView : UIView, new()
{
    const float Life = 10;

    float time;

    public void SetOperationGuide(string content)
    {
        SetText(content);
        time = Life;
        RootElement!.IsShown = true;
    }

    protected abstract void SetText(string content);

    protected override void OnUpdate(float deltaTime)
    {
        if (time > 0 && (time -= deltaTime) <= 0)
            RootElement!.IsShown = false;
    }
}
