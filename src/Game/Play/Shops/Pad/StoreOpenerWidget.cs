using Veyra.Config;
using Veyra.Play.Matches;

namespace Veyra.Play.Shops;

/// <summary>A button that opens the shop of a loot run on the tablet.</summary>
public sealed class StoreOpenerWidget : UIWidget<StoreOpenerWidgetView>
{
    protected override Task OnCreate()
    {
        View.openStoreButton.onClick = OpenStore;
        return Task.CompletedTask;
    }

    internal static void OpenStore()
    {
        var run = TouchGoldManager.CurData;
        if (ConfigLoader.ShopMap.TryGetValue(run.GlobalShopId, out var shop))
            StoreDefaultPanel.Open(run.GlobalShopEntity, shop).Forget();
    }
}
