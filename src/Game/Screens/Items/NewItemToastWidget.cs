/*
 * Shows one item as a toast and hides it three seconds after the call. SetGetItemTip fills the
 * texts, restarts the time and starts the loading; LoadAsync makes the toast visible once the
 * picture has been dealt with. OnUpdate counts the time and hides it again.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// Tells for three seconds what the player has got.
public sealed class NewItemToastWidget : UIWidget
{
    const float _showTime = 3;

    float _timer;

    public override WidgetEnum Name => WidgetEnum.NewItemToastWidget;

    public override Type ViewType => typeof(NewItemToastWidgetView);

    public bool IsShow { get; private set; }

    NewItemToastWidgetView View => (NewItemToastWidgetView)_baseView!;

    public void SetGetItemTip(int itemId, int count)
    {
        // An unknown item changes nothing, so a toast that is already running goes on.
        if (!ConfigLoader.ItemMap.TryGetValue(itemId, out var item))
            return;
        (IsShow, _timer) = (true, 0);
        // Hidden until the loading is over, while the time already runs: a picture that takes 0.8
        // seconds leaves about 2.2 to see the toast.
        RootElement!.Style.Display = Display.None;
        View.itemNameLabelPro.value = item.name;
        View.quantityLabelPro.value = $"X {count}";
        LoadAsync(item.icon).Forget();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShow || (_timer += deltaTime) < _showTime)
            return;
        IsShow = false;
        RootElement!.Style.Display = Display.None;
    }

    async Task LoadAsync(string iconPath)
    {
        var hasPicture = await MuiUtil.ShowPicture(View.itemImage, iconPath);
        // If the time ran out during the loading, the toast must not appear any more, as OnUpdate
        // would no longer hide it.
        if (!IsShow)
            return;
        // Without a picture there is no hole where it would be.
        View.imageContainerGroup.Style.Display = hasPicture ? Display.Flex : Display.None;
        RootElement!.Style.Display = Display.Flex;
    }
}
