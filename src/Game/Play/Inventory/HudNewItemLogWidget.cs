using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>Line that shows a received item for three seconds.</summary>
public sealed class HudNewItemLogWidget : UIWidget<HudNewItemLogWidgetView>
{
    const float ShowTime = 3;

    float timer;
    int loadVersion;
    Action? hideAction;

    /// <summary>Whether the line is in use. This begins before the item's picture has been loaded.</summary>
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
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShow || (timer += deltaTime) < ShowTime)
            return;
        IsShow = false;
        RootElement!.Style.Display = Display.None;
        hideAction?.Invoke();
    }

    async Task Load(int itemId, int num, int version)
    {
        View.countLabelPro.value = $"X {num}";
        if ((ConfigLoader.ItemBaseMap.GetValueOrDefault(itemId)?.displayName
            ?? ConfigLoader.ItemMap.GetValueOrDefault(itemId)?.name) is not { } name)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- The tables don't have the item " + itemId + ".");
            return;
        }
        View.itemLabelPro.value = name;
        await MuiUtil.ShowPicture(View.hamburgerImage, MuiUtil.GetItemIcon(itemId));
        // The line may show another item by now.
        if (IsShow && version == loadVersion)
            RootElement!.Style.Display = Display.Flex;
    }
}
