using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>A line that shows a received item for three seconds.</summary>
public sealed class HudNewItemLogWidget : UIWidget<HudNewItemLogWidgetView>
{
    const float ShowTime = 3;

    float timer;
    int loadVersion;
    Action? hideAction;

    /// <summary>True until the time is up, even if the picture is still loading.</summary>
    public bool IsShow { get; private set; }

    public void Show(int itemId, int num, Action? hideAction)
    {
        IsShow = true;
        timer = 0;
        this.hideAction = hideAction;
        Load(itemId, num, ++loadVersion).Forget();
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShow || (timer += deltaTime) < ShowTime)
            return;
        IsShow = false;
        RootElement!.IsShown = false;
        hideAction?.Invoke();
    }

    async Task Load(int itemId, int num, int version)
    {
        View.countLabelPro.value = $"X {num}";
        if ((ConfigLoader.ItemBaseMap.GetValueOrDefault(itemId)?.displayName
            ?? ConfigLoader.ItemMap.GetValueOrDefault(itemId)?.name) is not { } name)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- No table knows the item " + itemId + ".");
            return;
        }
        View.itemLabelPro.value = name;
        await MuiUtil.ShowPicture(View.hamburgerImage, MuiUtil.GetItemIcon(itemId));
        // The line may have been reused for another item while the picture was loading.
        if (IsShow && version == loadVersion)
            RootElement!.IsShown = true;
    }
}
