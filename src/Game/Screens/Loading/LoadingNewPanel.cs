using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Framework.Utility;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.UI;

/// Covers the way into the city with a picture of it, and says how far one has come.
[StandIn("the pictures of dungeons")]
public sealed class LoadingNewPanel : UIPanel
{
    /// Degrees a second by which the ring turns.
    const float Turning = 360;

    /// Shares of the way to the true value in a second: steps that take no time are still seen.
    const float Approach = 8;

    MProgressBar? bar;
    float targetProgress, _currentProgress, _rotate;

    public override PanelEnum Name => PanelEnum.LoadingNew;

    public override Type ViewType => typeof(LoadingNewView);

    LoadingNewView View => (LoadingNewView)_baseView!;

    protected override async Task OnOpen()
    {
        EventManager.Subscribe<float>(EventId.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        bar = RootElement!.Find<MProgressBar>("prob-loading");
        if (ConfigLoader.LoadingTipsMap is { Count: > 0 } tips)
            View.hintLabelPro.value = tips.Values.ElementAt(Rand.EvaluateInt(tips.Count)).tip;
        if (ConfigLoader.LoadingMap is { Count: > 0 } pictures)
            await RandomSelectIcon(pictures.Values.ElementAt(Rand.EvaluateInt(pictures.Count)));
    }

    protected override void OnUpdate(float deltaTime)
    {
        // What took long shall not jump at the end of it.
        var passed = Math.Min(deltaTime, 0.05f);
        _currentProgress += (targetProgress - _currentProgress) * Math.Min(passed * Approach, 1);
        _rotate = (_rotate + passed * Turning) % 360;
        View.fillArc.Style.Rotate = _rotate;
        View.valueLabelPro.value = $"{(int)(_currentProgress + 0.5f)}%";
        bar?.SetValue(_currentProgress / 100);
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe<float>(EventId.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        if (LaunchManager.IsPlaying)
            GlobalFunction.LoadingEndAction();
    }

    /// Never back.
    void OnUpdateLoadingProgress(float progress) => targetProgress = Math.Max(targetProgress, progress);

    async Task RandomSelectIcon(Loading row)
    {
        await Show(View.backImage, row.back);
        await Show(View.frontImage, row.front);

        static async Task Show(Element image, string path)
        {
            if (path.Length > 0 && await LoaderManager.LoadAssetAsync<Texture>(path) is { } picture)
                image.Style.BackgroundImage = new TexturePicture(picture);
        }
    }
}
