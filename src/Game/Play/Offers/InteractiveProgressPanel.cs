using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>
/// Progress bars that follow objects in the world. Each has an id that its owner chooses. A new bar is hidden until it gets a value.
/// </summary>
public sealed class InteractiveProgressPanel : UIPanel<InteractiveProgressView>
{
    /// <summary>Distance in canvas pixels up to which a bar glides to its object; beyond it, the bar jumps.</summary>
    const float FarthestGlide = 300;

    readonly Dictionary<int, CustomProgressBarInfo> customProgressBarInfoDic = [];

    /// <summary>Creates a bar in place of an earlier one with the same id.</summary>
    public async Task CreateCustomProgress(int serialId, Transform? followTransform, Vector2 offset, string? iconAssetPath)
    {
        if (await UIManager.CreateWidget<InteractiveProgressWidget>() is not { RootElement: { } root } widget)
            return;
        if (!isOpen)
        {
            widget.Clear();
            return;
        }
        if (customProgressBarInfoDic.Remove(serialId, out var old))
            old.Clear();
        root.IsShown = false;
        root.Style.Position = Position.Absolute;
        customProgressBarInfoDic[serialId] = new CustomProgressBarInfo(serialId, followTransform, offset, widget);
        widget.SetIcon(iconAssetPath);
        View.InteractiveProgressGroup.Add(root);
    }

    public void SetCustomProgressArgs(int serialId, Transform? followTransform, Vector2 offset)
    {
        if (!customProgressBarInfoDic.TryGetValue(serialId, out var bar))
            return;
        bar.followTransform = followTransform;
        bar.offset = offset;
        bar.interactiveProgressWidget.SetProgress(0);
    }

    /// <summary>Sets a bar's progress from 0 to 1. A full bar is hidden, and its callback is called.</summary>
    public void SetProcessBarValue(int serialId, float value)
    {
        if (Find(serialId) is not { } bar)
            return;
        bar.interactiveProgressWidget.SetProgress(value);
        Show(bar, value < 1);
        if (value >= 1)
            bar.End();
    }

    /// <summary>Fills a bar within the given number of seconds.</summary>
    public async Task ShowGatherProgressBar(int serialId, float totalTime, Action? processBarEndCallback)
    {
        if (!customProgressBarInfoDic.TryGetValue(serialId, out var bar))
            return;
        bar.followTransform ??= PlayerManager.PlayerTransform;
        bar.processBarEndCallback = processBarEndCallback;
        for (var progress = 0f; progress < 1 && customProgressBarInfoDic.GetValueOrDefault(serialId) == bar; await Frame.Next())
        {
            progress = totalTime > 0 ? progress + Time.Delta / totalTime : 1;
            SetProcessBarValue(serialId, progress);
        }
    }

    public void HideProgressBar(int serialId)
    {
        if (Find(serialId) is { } bar)
            Show(bar, false);
    }

    public void CloseProgressBar(int serialId)
    {
        if (Find(serialId) is not { } bar)
            return;
        customProgressBarInfoDic.Remove(serialId);
        bar.Clear();
        bar.End();
    }

    /// <summary>Removes all bars without calling their callbacks.</summary>
    public void CleanAllCustomProgress()
    {
        foreach (var bar in customProgressBarInfoDic.Values)
            bar.Clear();
        customProgressBarInfoDic.Clear();
    }

    protected override Task OnHide()
    {
        CleanAllCustomProgress();
        return Task.CompletedTask;
    }

    protected override void OnClose() => CleanAllCustomProgress();

    protected override void OnLateUpdate()
    {
        foreach (var bar in customProgressBarInfoDic.Values)
            Place(bar, isAtOnce: false);
    }

    static void Show(CustomProgressBarInfo bar, bool isShown)
    {
        var root = bar.interactiveProgressWidget.RootElement!;
        if (isShown && !root.IsShown)
            Place(bar, isAtOnce: true);
        root.IsShown = isShown;
    }

    static void Place(CustomProgressBarInfo bar, bool isAtOnce)
    {
        if (bar.followTransform.Alive() is not { } followed)
            return;
        // While the object is outside the screen, the bar stays where it was.
        if (!MuiUtil.CalcWorldPosToUiPos(followed.Position, out var target))
            return;
        target += bar.offset;
        var style = bar.interactiveProgressWidget.RootElement!.Style;
        var current = new Vector2(style.Left?.Value ?? 0, style.Top?.Value ?? 0);
        var way = Vector2.Abs(target - current);
        if (!isAtOnce && MathF.Max(way.X, way.Y) <= FarthestGlide)
            target = Vector2.Lerp(current, target, Math.Clamp(Time.Delta * 10, 0, 1));
        style.Left = target.X;
        style.Top = target.Y;
    }

    CustomProgressBarInfo? Find(int serialId)
    {
        if (customProgressBarInfoDic.TryGetValue(serialId, out var bar))
            return bar;
        MLog.Error?.Log(LogModule.UI + "There is no progress bar " + serialId + ".");
        return null;
    }
}
