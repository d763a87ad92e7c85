/*
 * Lets the player move loot from his bag or car into the locker and shows the result on the real
 * object in the scene. Open first opens the panel, where OnOpen sets up the input, the listeners
 * and the bag, and then calls InitLootLocker, which creates the price tags and moves the camera to
 * the locker. Submit only sends requests; the views change when inventory and loot events call
 * ShowBag and RefreshTreasureHuntLoot. Tags, compartments and the player's stored loot share the
 * same index.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>The locker of a loot run: the player's loot is on the left, and the items that are already safe are in the locker.</summary>
public sealed class LootLockerPanel : UIPanel<LootLockerView>
{
    /// <summary>
    /// Paths of the compartments below the locker's transform. InitLootLocker makes LootMaxNum tags
    /// that index this array, so that number must not exceed its length.
    /// </summary>
    static readonly string[] compartments = [.. Enumerable.Range(1, 12).Select(static i => $"Compartments/attach{i}")];

    /// <summary>Offset in metres from the middle of a compartment to the front edge of its shelf, where the price is shown.</summary>
    static readonly Vector3 edge = new(0, -0.05f, 0.25f);

    readonly List<SubmitSlotWidget> slots = [];
    readonly List<LootLockerItemWidget> tags = [];
    readonly List<Engine.SceneObject> pieces = [];
    NetObject? locker;
    ActionGoalWidget? goal;
    /// <summary>
    /// Number of the latest drawing. A drawing that finds another number after a wait is outdated
    /// and stops.
    /// </summary>
    int drawing;

    public static async Task Open(NetObject locker)
    {
        if (await UIManager.Open<LootLockerPanel>() is { HasView: true } panel && locker.Alive() != null)
            await panel.InitLootLocker(locker);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#存放宝物", () => GoBack());
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        StayAtPlace();
        View.submitAllButton.onClick = () =>
        {
            // Takes only as many items as there are free compartments: with room for 12 and 9
            // stored, three are sent. Loot is sorted by price, so the most expensive ones go
            // first.
            foreach (var item in Loot().Take(TouchGoldManager.LootMaxNum - TouchGoldManager.OwnLoot.Count()).ToArray())
                Submit(item);
        };
        await UIManager.PreloadWidget<SubmitSlotWidget>();
        goal = await UIManager.CreateWidget<ActionGoalWidget>();
        if (!HasView)
            return;
        View.targetGroup.Add(goal!.RootElement!);
        Listen(InventoryEvents.AnyItemUpdate, ShowBag);
        Listen(InventoryEvents.AnyVehicleItemUpdate, ShowBag);
        Listen(MatchEvents.TreasureHuntLootUpdate, () => RefreshTreasureHuntLoot().Forget());
        // The panel closes when the player is hit.
        Listen(SceneEvents.Hit, hit =>
        {
            if (hit.TargetEntity == DataManager.PlayerEntityId)
                GoBack();
        });
        ShowBag();
    }

    /// <summary>
    /// Undoes what InitLootLocker did to the scene: the character is shown again and the camera
    /// returns to him. Without a player transform there is nothing to return to.
    /// </summary>
    protected override void OnClose()
    {
        PrizeTip.Hide();
        MuiUtil.HideBackButton();
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        PlayerManager.Controller.Alive()?.SetHidden(this, false);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
    }

    protected override void OnClear()
    {
        // Makes a drawing that is still loading a model outdated, so that it destroys the model
        // itself instead of adding it to a cleared panel.
        drawing++;
        foreach (var piece in pieces)
            piece.Alive()?.Destroy();
        MuiUtil.ClearWidgets(slots);
        MuiUtil.ClearWidgets(tags);
        goal?.Clear();
    }

    async Task InitLootLocker(NetObject lootLocker)
    {
        locker = lootLocker;
        for (var i = 0; i < TouchGoldManager.LootMaxNum; i++)
            if (await UIManager.CreateWidget<LootLockerItemWidget>() is { } tag && HasView)
            {
                tags.Add(tag);
                View.lootLockerItemGroup.Add(tag.RootElement!);
            }
        if (!HasView || lootLocker.Transform.Find("VCam") is not { } view)
            return;
        CameraManager.SetDefaultBlend(0.6f, Engine.Cameras.BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        (CameraManager.CurrentModeImpl as DefaultStoreMode)?.MoveCamera(view.Position, view.Rotation, 55);
        // Hidden on behalf of this panel; OnClose passes the same key to show the character again.
        PlayerManager.Controller.Alive()?.SetHidden(this, true);
        // Outlasts the camera's blend of 0.6 seconds. The tags are transparent until a refresh
        // calls Show, so they don't appear before that.
        await Frame.Delay(0.7f);
        if (HasView)
            await RefreshTreasureHuntLoot();
    }

    /// <summary>Moves the prices to their compartments, because the camera may still be moving.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        // Stops when the locker or a compartment is gone. The offset is rotated with the
        // compartment, so it points to the front whichever way the locker stands. If the position
        // can't be converted, the tag stays where it was.
        for (var i = 0; i < tags.Count && locker.Alive()?.Transform.Find(compartments[i]) is { } place; i++)
            if (MuiUtil.CalcWorldPosToUiPos(place.Position + Vector3.Transform(edge, place.Rotation), out var at))
                tags[i].Put(at);
    }

    /// <summary>Returns the loot in the player's bag, and the loot in the player's car if the car is on this floor.</summary>
    static IEnumerable<Inventory.Item> Loot() => TouchGoldManager.LootIn(StoreManager.Backpack.Data)
        .Concat(TouchGoldManager.IsCarHere ? TouchGoldManager.LootIn(StoreManager.Trunk.Data.Trunk) : [])
        .OrderByDescending(static item => MuiUtil.GetItemPriceFromTable(item.CfgId));

    /// <summary>
    /// Sends the whole stack from its cell. The bag and the trunk have separate cell numbers, so
    /// the index alone doesn't tell where the item is; the trunk's cell must hold this very item.
    /// </summary>
    static void Submit(Inventory.Item item)
    {
        if (TouchGoldManager.OwnLoot.Count() >= TouchGoldManager.LootMaxNum)
            MuiUtil.Refuse("#战利品柜已满");
        else if (StoreManager.Trunk.Data.Trunk.GetItemByIndex(item.Index) == item)
            NetCmd.SubmitTreasureFromVehicle(new SubmitTreasureFromVehicleReq { CellIndex = item.Index, Count = item.Amount });
        else
            NetCmd.SubmitTreasure(new SubmitTreasureReq { CellIndex = item.Index, Count = item.Amount });
    }

    void ShowBag()
    {
        PrizeTip.Hide();
        var loot = Loot().ToArray();
        // Slots are reused and only added when there are too few. If five exist and three items
        // are left, the last two are hidden.
        while (slots.Count < loot.Length && UIManager.CreateWidgetSync<SubmitSlotWidget>() is { } made)
        {
            slots.Add(made);
            View.adPocketGroup.Add(made.RootElement!);
        }
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].RootElement!.IsShown = i < loot.Length;
            if (i < loot.Length)
                slots[i].SetItem(loot[i], Submit);
        }
        View.submitAllButton.SetClass("disable", loot.Length == 0);
    }

    /// <summary>Shows the items in the locker's compartments, with their prices.</summary>
    async Task RefreshTreasureHuntLoot()
    {
        // Loading a model takes time, and another update can start a second drawing meanwhile. The
        // number taken here tells this one whether it is still the latest.
        var turn = ++drawing;
        var loot = TouchGoldManager.OwnLoot.ToArray();
        View.priceLabelPro.value = MuiUtil.GetMoneyIntString(loot.Sum(TouchGoldManager.ValueOf));
        foreach (var piece in pieces)
            piece.Alive()?.Destroy();
        pieces.Clear();
        for (var i = 0; i < tags.Count; i++)
        {
            if (locker.Alive()?.Transform.Find(compartments[i]) is not { } place)
                return;
            // The price is shown before the model is loaded, so an item without a configured model
            // still has its price.
            tags[i].Show(i < loot.Length ? loot[i] : null);
            if (i >= loot.Length || ConfigLoader.ItemBaseMap.GetValueOrDefault(loot[i].Item?.PropId ?? 0) is not { } row
                || !Veyra.Base.Authored.FlagData.PrefabDB.TryGetValue(row.unitAssetFlag, out var template))
                continue;
            var piece = await LoaderManager.InstantiateAsync(template, place.Position, place.Rotation, Vector3.One, place);
            // A newer drawing has already emptied pieces, so this model is in no list and has to
            // be destroyed here.
            if (turn != drawing || !HasView)
            {
                piece?.Destroy();
                return;
            }
            if (piece != null)
                pieces.Add(piece);
        }
    }
}
