/*
 * Fills one entry for an item on the ground and reports clicks on it with the ids it was given.
 * SetData stores the ids, hides the entry, looks up the entity and its config row, fills the
 * labels and starts loading the picture. The entry becomes visible only at the end of Load,
 * through DisPlay. Loads can overlap when the widget is reused, so loadVersion tells the current
 * one from those that SetData or Hide have made stale.
 */
using System.Globalization;
using Engine.Interface;
using Veyra.Config;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Offers;

/// <summary>An item that lies on the ground and can be picked up.</summary>
public sealed class ItemHintWidget : UIWidget<ItemHintWidgetView>
{
    const string NoPicture = "UI/Signs/bag.sign";
    const int BestRarity = 7;

    Action<ulong, int, int>? onClick;
    int abilityId, loadVersion;
    bool isLoadFinish;

    public int ItemId { get; private set; }

    public ulong EntityId { get; private set; }

    public int Cmd { get; private set; }

    public bool IsShow { get; private set; }

    /// <summary>Distance to the player in metres.</summary>
    public float Away => PlayerManager.PlayerTransform is { } player && NetObjectManager.TryQuery(EntityId, out var thing)
        ? Vector3.Distance(player.Position, thing.Transform.Position) : float.MaxValue;

    /// <summary>
    /// Shows an item; the widget becomes visible when its picture is loaded. Price and quality can differ between items of the same kind.
    /// </summary>
    public void SetData(ulong entityId, int abilityId, int commandId, Action<ulong, int, int> onClick)
    {
        EntityId = entityId;
        this.abilityId = abilityId;
        Cmd = commandId;
        this.onClick = onClick;
        // Must come before the checks below: if one of them returns early, the previous item is
        // already hidden and its load can't bring it back.
        Disappear();
        if (!DataManager.TryQuery(entityId, out NetObjectData? thing))
            return;
        if (thing.EditorInfoData is not { AssetFlag: not 0 } info)
        {
            MLog.Debug?.Log(LogModule.UI + "Object " + entityId + " has no item id.");
            return;
        }
        ItemId = info.AssetFlag;
        if (!ConfigLoader.ItemBaseMap.TryGetValue(ItemId, out var row))
        {
            MLog.Error?.Log(LogModule.UI + "ItemHintWidget.LoadAsync Config not found === ItemBase === " + ItemId);
            return;
        }
        var attributes = thing.GASData?.Attributes;
        // The entity's own attribute wins, even if it is 0; the table is used only when the
        // attribute is missing.
        var price = OwnValue(Flag.GAS_ATTRIBUTE_ITEM_BASE_PRICE) ?? MuiUtil.GetItemPriceFromTable(ItemId);
        var quality = OwnValue(Flag.GAS_ATTRIBUTE_ITEM_BASE_QUALITY) ?? MuiUtil.GetItemQuality(ItemId);
        View.itemLabelPro.value = row.displayName;
        View.priceLabelPro.value = MuiUtil.GetMoneyIntString(price);
        View.weightLabelPro.value = MuiUtil.GetItemWeight(ItemId).ToString(CultureInfo.InvariantCulture);
        View.redeemUseGroup.IsShown = row.itemFlags.Contains(Flag.ENTITY_ITEM_TREASURE_EXCHANGE);
        // Sets or removes each class from rarity0 to rarity7, so a reused widget doesn't keep the
        // old one. Quality 3 leaves just rarity3; a quality outside the range leaves none.
        for (var i = 0; i <= BestRarity; i++)
            View.itemBgImage.SetClass($"rarity{i}", i == quality);
        // If Disappear has raised the version to 5, this load gets 6, and any later SetData or
        // Hide makes 6 stale.
        Load(MuiUtil.GetItemIcon(ItemId), ++loadVersion).Forget();

        int? OwnValue(int key) => attributes?.TryGetValue(key, out var own) == true ? (int)own.CurrentValue : null;
    }

    public void Hide()
    {
        ItemId = 0;
        EntityId = 0;
        Cmd = 0;
        Disappear();
    }

    /// <summary>Shows or hides the item. Does nothing while it is loading or if it is gone.</summary>
    public void DisPlay(bool isShow)
    {
        if (!isLoadFinish || isShow == IsShow)
            return;
        IsShow = isShow;
        RootElement!.IsShown = isShow;
        if (isShow)
            PlayShowMotion();
    }

    public void Toggle(bool toggle) => View.itemHintButton.SetSelectedClass(toggle);

    public void OnClick()
    {
        // Clicks are dropped while the player is in NewInteractState. Without a living controller
        // the state is null, which passes the test, so the callback still runs.
        if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is not NewInteractState)
            onClick?.Invoke(EntityId, abilityId, Cmd);
    }

    protected override Task OnCreate()
    {
        View.itemHintButton.SetClickInterval(1);
        View.itemHintButton.onClick += OnClick;
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (IsShow)
            View.itemHintButton.SetClass("disable", IsKeptForSomebodyElse());
    }

    /// <summary>Whether the item is reserved for another player, who has just dropped or won it.</summary>
    bool IsKeptForSomebodyElse()
    {
        if (!DataManager.TryQuery(EntityId, out NetObjectData? thing) || thing.GASData == null)
            return false;
        // A protection cast by the local player doesn't count, so the button stays enabled for
        // that player and is disabled for others.
        foreach (var context in thing.GASData.Contexts.Values)
            if (context.CfgId == Flag.GAS_BEHAVIOR_NORMAL_PICKUPPROTECTION && context.CasterEntity != DataManager.PlayerEntityId)
                return true;
        return false;
    }

    async Task Load(string? icon, int version)
    {
        if (!await MuiUtil.ShowPicture(View.itemImage, icon))
            await MuiUtil.ShowPicture(View.itemImage, NoPicture);
        // The widget may have been given another item, hidden or stripped of its view during the
        // wait; then this load must not show it.
        if (version != loadVersion || !HasView)
            return;
        // Has to be set before the next call, because DisPlay returns at once while it is false.
        isLoadFinish = true;
        DisPlay(true);
    }

    /// <summary>Hides the widget, and cancels loading.</summary>
    void Disappear()
    {
        loadVersion++;
        IsShow = false;
        isLoadFinish = false;
        RootElement!.IsShown = false;
    }

    void PlayShowMotion()
    {
        InitMotionState("ShowItemHintWidget");
        TryPlay("ShowItemHintWidget");
    }
}
