using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Start;

/// What all loading screens share: a ring that turns, and a value that follows the true progress.
public abstract class LoadingPanelBase<TView> : UIPanel<TView> where TView : UIView, new()
{
    /// Degrees a second by which the ring turns.
    const float Turning = 360;

    /// Shares of the way to the true value in a second: steps that take no time are still seen.
    const float Approach = 8;

    readonly List<AssetHandle> pictures = [];
    float targetProgress, currentProgress, rotate;

    private protected abstract Element Ring { get; }

    private protected abstract MLabelPro Value { get; }

    /// Nothing leads back from here, nor from what lies below.
    public override bool GoBack() => true;

    protected override Task OnOpen()
    {
        Listen(StartEvents.OnUpdateLoadingProgress, OnUpdateLoadingProgress);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // What took long shall not jump at the end of it.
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

    /// With the names of what he has in his hands. Thumbs on a screen have no use for tips that name some.
    private protected static void ShowTip(MLabelPro label)
    {
        string[] tips = [.. ConfigLoader.LoadingTipsMap.Values.Select(static row => row.tip).Where(static tip =>
            Define.platformType != EPlatformType.Mobile || !LocalizationManager.GetString(tip).Contains('{'))];
        if (tips.Length > 0)
            label.value = Phrase.Of(tips[Rand.EvaluateInt(tips.Length)], Key("Shift"), Key("Space"),
                $"Look={Phrase.Of(Devices.PadInHand == null ? "鼠标" : "右摇杆")}");

        static string Key(string name) => $"{name}={Phrase.Of(KeyCaps.Of(name))}";
    }

    /// As long as the screen is open: the pictures are large.
    private protected async Task ShowPicture(Element image, string path)
    {
        if (path.Length == 0)
            return;
        var picture = LoaderManager.LoadAssetAsyncHandle<Texture>(path);
        pictures.Add(picture);
        if ((await picture).Get<Texture>() is { } texture)
            image.Style.BackgroundImage = new TexturePicture(texture);
    }

    /// Never back.
    void OnUpdateLoadingProgress(float progress) => targetProgress = Math.Max(targetProgress, progress);
}
