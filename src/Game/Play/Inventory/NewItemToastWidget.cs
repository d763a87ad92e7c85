using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>Shows an item that the player has received, for three seconds.</summary>
public sealed class NewItemToastWidget : UIWidget<NewItemToastWidgetView>
{
    const float ShowTime = 3;

    float timer;

    public bool IsShow { get; private set; }

    public void SetGetItemTip(int itemId, int count)
    {
        if (!ConfigLoader.ItemMap.TryGetValue(itemId, out var item))
            return;
        IsShow = true;
        timer = 0;
        RootElement!.Style.Display = Display.None;
        View.itemNameLabelPro.value = item.name;
        View.quantityLabelPro.value = $"X {count}";
        LoadAsync(item.icon).Forget();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShow || (timer += deltaTime) < ShowTime)
            return;
        IsShow = false;
        RootElement!.Style.Display = Display.None;
    }

    async Task LoadAsync(string iconPath)
    {
        var hasPicture = await MuiUtil.ShowPicture(View.itemImage, iconPath);
        if (!IsShow)
            return;
        // If there is no picture, hide its frame as well.
        View.imageContainerGroup.Style.Display = hasPicture ? Display.Flex : Display.None;
        RootElement!.Style.Display = Display.Flex;
    }
}
