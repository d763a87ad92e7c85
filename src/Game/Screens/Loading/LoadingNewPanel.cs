using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Covers the way into the city.
public sealed class LoadingNewPanel : UIPanel
{
    /// Degrees a second by which the ring turns.
    const float Turning = 220;

    static float progress;

    float shown;
    float turn;

    public override PanelEnum Name => PanelEnum.LoadingNew;

    public override Type ViewType => typeof(LoadingNewView);

    public static void SetProgress(float share) => progress = share;

    protected override Task OnOpen()
    {
        progress = 0;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var view = (LoadingNewView)_baseView!;
        shown += (progress - shown) * Math.Min(deltaTime * 8, 1);
        turn += Turning * deltaTime;
        view.valueLabelPro.value = $"{(int)(shown * 100 + 0.5f)}%";
        view.fillArc.Style.Rotate = turn;
    }
}
