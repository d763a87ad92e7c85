namespace Veyra.Play.Wardrobe;

/// Offers to serve the player wherever a shop for looks can.
public sealed class StoreOffers : BaseManager<StoreOffers>
{
    const string ClothesIcon = "UI/Signs/shirt.sign", HairIcon = "UI/Signs/scissors.sign";

    StorePlace? place;
    OutlineTrigger? marked;
    int tip = -1;

    public static async Task Open(StorePlace place)
    {
        if (place is OutfitStoreTrigger shop)
        {
            if (await UIManager.Open<OutfitStorePanel>(showPanel: false) is not { } panel)
                return;
            (panel.Place, panel.ShopId, panel.PanelType) = (shop, shop.ShopId, OutfitStorePanel.EPanelType.WeaponStore);
            await UIManager.Show(PanelEnum.OutfitStore);
        }
        else if (await UIManager.Open<SalonStorePanel>(showPanel: false) is { } salon)
        {
            salon.Place = place;
            await UIManager.Show(PanelEnum.SalonStore);
        }
    }

    protected override Task OnInit()
    {
        Listen(StoreEvents.ReachStorePlace, reached => place = reached);
        Listen(StoreEvents.LeaveStorePlace, left =>
        {
            if (place == left)
                place = null;
        });
        return Task.CompletedTask;
    }

    /// Also as soon as the hints are there, and he is on his feet again.
    protected override void OnUpdate(float deltaTime)
    {
        var isOffered = place.Alive() != null && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState;
        Mark(isOffered ? (place as HairStoreChair)?.Seat : null);
        if (isOffered == tip > 0)
            return;
        if (!isOffered)
            MuiUtil.ClearClientInteractTip(tip);
        tip = !isOffered ? -1 : place is HairStoreChair
            ? MuiUtil.AddInteractTip(Phrase.Of("更改外观"), HairIcon, Use) : MuiUtil.AddInteractTip(Phrase.Of("我要买东西"), ClothesIcon, Use);
    }

    /// What he would use has an outline.
    void Mark(Transform? thing)
    {
        if (marked.Alive() is { } before)
        {
            if (before.Transform == thing)
                return;
            before.IsEnabled = false;
        }
        marked = thing.Alive()?.Object.GetOrAdd<OutlineTrigger>();
        if (marked != null)
            marked.IsEnabled = true;
    }

    void Use()
    {
        if (place.Alive() is { } here)
            Open(here).Forget();
    }
}
