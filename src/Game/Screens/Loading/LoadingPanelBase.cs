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

/// What all loading screens share: a ring that turns, and a value that follows the true progress.
public abstract class LoadingPanelBase : UIPanel
{
    /// Degrees a second by which the ring turns.
    const float Turning = 360;

    /// Shares of the way to the true value in a second: steps that take no time are still seen.
    const float Approach = 8;

    float targetProgress, _currentProgress, _rotate;

    private protected abstract Element Ring { get; }

    private protected abstract MLabelPro Value { get; }

    protected override Task OnOpen()
    {
        EventManager.Subscribe<float>(EventId.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // What took long shall not jump at the end of it.
        var passed = Math.Min(deltaTime, 0.05f);
        _currentProgress += (targetProgress - _currentProgress) * Math.Min(passed * Approach, 1);
        _rotate = (_rotate + passed * Turning) % 360;
        Ring.Style.Rotate = _rotate;
        Value.value = $"{(int)(_currentProgress + 0.5f)}%";
        ShowProgress(_currentProgress / 100);
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe<float>(EventId.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        if (LaunchManager.IsPlaying)
            GlobalFunction.LoadingEndAction();
    }

    private protected virtual void ShowProgress(float share) { }

    private protected static void ShowTip(MLabelPro label)
    {
        if (ConfigLoader.LoadingTipsMap is { Count: > 0 } tips)
            label.value = tips.Values.ElementAt(Rand.EvaluateInt(tips.Count)).tip;
    }

    private protected static async Task ShowPicture(Element image, string path)
    {
        if (path.Length > 0 && await LoaderManager.LoadAssetAsync<Texture>(path) is { } picture)
            image.Style.BackgroundImage = new TexturePicture(picture);
    }

    /// Never back.
    void OnUpdateLoadingProgress(float progress) => targetProgress = Math.Max(targetProgress, progress);
}
