/*
 * SetGetItemTip fills in the texts but keeps the toast hidden until LoadAsync has tried to load
 * the picture. OnUpdate hides it when the time is up. IsShow is true for the whole span, loading
 * included.
 */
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
        RootElement!.IsShown = false;
        View.itemNameLabelPro.value = item.name;
        View.quantityLabelPro.value = $"X {count}";
        LoadAsync(item.icon).Forget();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShow || (timer += deltaTime) < ShowTime)
            return;
        IsShow = false;
        RootElement!.IsShown = false;
    }

    async Task LoadAsync(string iconPath)
    {
        var hasPicture = await MuiUtil.ShowPicture(View.itemImage, iconPath);
        // If loading outlasts the three seconds, OnUpdate has already ended the toast. Shown now,
        // it would stay up, since OnUpdate does nothing while IsShow is false.
        if (!IsShow)
            return;
        // If there is no picture, hide its frame as well.
        View.imageContainerGroup.IsShown = hasPicture;
        RootElement!.IsShown = true;
    }
}
