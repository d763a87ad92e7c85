using Veyra.Config;
using Veyra.Play.Matches;

namespace Veyra.Play.Shops;

/// Opens the shop of a loot run on the pad.
public sealed class StoreOpenerWidget : UIWidget<StoreOpenerWidgetView>
{
    protected override Task OnCreate()
    {
        View.openStoreButton.onClick = static () =>
        {
            var run = TouchGoldManager.CurData;
            if (ConfigLoader.ShopMap.TryGetValue(run.GlobalShopId, out var shop))
                StoreDefaultPanel.Open(run.GlobalShopEntity, shop).Forget();
        };
        return Task.CompletedTask;
    }
}
