namespace Veyra.Play.Wardrobe;

/// <summary>Shows the prompts of shops while the player is near.</summary>
public sealed class StoreOffers : BaseManager<StoreOffers>
{
    const string ClothesIcon = "UI/Signs/shirt.sign", HairIcon = "UI/Signs/scissors.sign", BuyIcon = "UI/Signs/bag.sign",
        SellIcon = "UI/Signs/wallet.sign";

    readonly List<int> tips = [];

    StorePlace? place, offered;
    OutlineTrigger? marked;

    public static async Task Open(StorePlace place)
    {
        if (place is OutfitStoreTrigger shop)
        {
            if (await UIManager.Open<OutfitStorePanel>(showPanel: false) is not { } panel)
                return;
            (panel.Place, panel.ShopId, panel.PanelType) = (shop, shop.ShopId, shop.ShopId == OutfitStoreTrigger.CoatRoom
                ? OutfitStorePanel.EPanelType.CoatRoom : OutfitStorePanel.EPanelType.WeaponStore);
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

    /// <summary>Updates the prompts. They are only shown while the player is standing or walking and isn't talking to anybody.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        var isOffered = place.Alive() != null && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState
            && !DialogueManager.IsTalking
            && !(WorldMissionManager.IsInWorldMission && (place is HairStoreChair or VehicleStoreData or VehicleProductPlace));
        Mark(isOffered ? (place as HairStoreChair)?.Seat : null);
        if (isOffered == tips.Count > 0 && (!isOffered || place == offered))
            return;
        offered = place;
        foreach (var tip in tips)
            MuiUtil.ClearClientInteractTip(tip);
        tips.Clear();
        if (isOffered)
            ShowOffers();
    }

    /// <summary>Adds the prompts of the current place. A method of its own, so that other frames don't allocate its callbacks.</summary>
    void ShowOffers()
    {
        if (place is ShopTrigger counter)
        {
            Offer(counter.InteractTip, BuyIcon, () => Serve(counter, isSelling: false));
            Offer(counter.InteractTip2, SellIcon, () => Serve(counter, isSelling: true));
        }
        else if (place is VehicleStoreData dealer)
            Offer("查看商品", BuyIcon, () => VehicleStorePanel.Open(dealer).Forget());
        else if (place is VehicleProductPlace shown)
            Offer("买下这辆车", BuyIcon, () => CarPurchaseOfflinePanel.Open(shown).Forget());
        else if (place is HairStoreChair)
            Offer("更改外观", HairIcon, Use);
        else
            Offer(place is OutfitStoreTrigger { ShopId: OutfitStoreTrigger.CoatRoom } ? "更换服饰" : "我要买东西", ClothesIcon, Use);
    }

    /// <summary>Adds a prompt. If the panel for prompts doesn't exist yet, this is repeated later.</summary>
    void Offer(string words, string icon, Action use)
    {
        if (words != ""
            && MuiUtil.AddInteractTip(Phrase.Of(words.TrimStart('#')), icon, use, Away, kind: OfferKind.Shop) is > 0 and var tip)
            tips.Add(tip);
    }

    /// <summary>Returns the distance to the shop. It determines the order of the prompts: the nearest object comes first.</summary>
    float Away() => place.Alive() is { } near && PlayerManager.PlayerTransform is { } player
        ? Vector3.Distance(near.Transform.Position, player.Position) : 0;

    /// <summary>Opens a counter. If it has no text for one of the two actions, buying or selling isn't possible there.</summary>
    static void Serve(ShopTrigger counter, bool isSelling)
    {
        if (counter.InteractTip == "")
            UIManager.Open<StoreSellPanel>().Forget();
        else
            SupplyStorePanel.Open(counter.ShopId, isSelling, buysFinds: counter.InteractTip2 != "").Forget();
    }

    /// <summary>Draws an outline around the object that the player would use.</summary>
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
