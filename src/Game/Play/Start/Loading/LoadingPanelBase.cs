using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Start;

/// <summary>Base class for loading screens: a turning ring and a percentage that approaches the real progress.</summary>
public abstract class LoadingPanelBase<TView> : UIPanel<TView> where TView : UIView, new()
{
    /// <summary>Speed of the ring in degrees per second.</summary>
    const float Turning = 360;

    /// <summary>
    /// Fraction of the remaining progress that the percentage covers per second. The percentage rises gradually, so that the player sees
    /// even steps that take no time.
    /// </summary>
    const float Approach = 8;

    readonly List<AssetHandle> pictures = [];
    float targetProgress, currentProgress, rotate;

    private protected abstract Element Ring { get; }

    private protected abstract MLabelPro Value { get; }

    /// <summary>Ignores Escape, also for the panels below.</summary>
    public override bool GoBack() => true;

    protected override Task OnOpen()
    {
        Listen(StartEvents.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Limits the step, so that the animation doesn't jump after a long frame.
        var passed = Math.Min(deltaTime, 0.05f);
        currentProgress += (targetProgress - currentProgress) * Math.Min(passed * Approach, 1);
        rotate = (rotate + passed * Turning) % 360;
        Ring.Style.Rotate = rotate;
        Value.value = $"{(int)(currentProgress + 0.5f)}%";
        ShowProgress(currentProgress / 100);
    }

    protected override void OnClose()
    {
        pictures.ForEach(static picture => picture.Release());
        pictures.Clear();
        if (Define.isPlaying)
            GameWorld.LoadingEndAction();
    }

    private protected virtual void ShowProgress(float share) { }

    /// <summary>Shows a random tip with the names of the player's keys. Tips that mention keys are left out on touch screens.</summary>
    private protected static void ShowTip(MLabelPro label)
    {
        string[] tips = [.. ConfigLoader.LoadingTipsMap.Values.Select(static row => row.tip).Where(static tip =>
            Define.platformType != EPlatformType.Mobile || !LocalizationManager.GetString(tip).Contains('{'))];
        if (tips.Length > 0)
            label.value = Phrase.Of(tips[Rand.EvaluateInt(tips.Length)], Key("Shift"), Key("Space"),
                $"Look={Phrase.Of(Devices.PadInHand == null ? "鼠标" : "右摇杆")}");

        static string Key(string name) => $"{name}={Phrase.Of(KeyCaps.Of(name))}";
    }

    /// <summary>Shows a picture and keeps it in memory only while the screen is open, because it is large.</summary>
    private protected async Task ShowPicture(Element image, string path)
    {
        if (path.Length == 0)
            return;
        var picture = LoaderManager.LoadAssetAsyncHandle<Texture>(path);
        pictures.Add(picture);
        if ((await picture).Get<Texture>() is { } texture)
            image.Style.BackgroundImage = new TexturePicture(texture);
    }

    /// <summary>Updates the progress, which never goes back.</summary>
    void OnUpdateLoadingProgress(float progress) => targetProgress = Math.Max(targetProgress, progress);
}
