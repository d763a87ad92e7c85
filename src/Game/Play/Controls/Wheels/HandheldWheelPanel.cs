/*
 * Runs a wheel of eight slots and, beside it, a list of what the chosen slot offers. OnOpen builds
 * the slots, tiles and round widgets once; Refresh and RefreshRounds then refill them whenever the
 * bag or the held item changes. A press or the gamepad leads to Choose, and the arrow buttons to
 * Step, which take items into the hand or ask the server for it. ring.Selected is the slot shown,
 * while ActiveSlot is the one recorded in the bag, and the two can differ until the server's
 * answer arrives.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Controls;

/// <summary>
/// The weapon wheel. The lowest slot holds bare hands, small items and weapons without rounds; the other slots hold one kind of weapon
/// each.
/// </summary>
public sealed class HandheldWheelPanel : UIPanel<HandheldWheelView>
{
    /// <summary>
    /// A tile's place is one number for three things: 0 and up index HandItemList, -1 is bare
    /// hands, and -2 and below are weapons without rounds.
    /// </summary>
    const int HandSlot = 4, BareHands = -1;

    readonly List<WheelOptionWidget> options = [];
    readonly List<HeldItemIconWidget> tiles = [];
    readonly List<WheelBulletSelectWidget> rounds = [];
    WheelRing ring = null!;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    static int ActiveSlot => Bag.WheelCurSlotId.GetValueOrDefault(WeaponWheel.Number, HandSlot);

    static EquipmentCompData? Hands => DataManager.Player?.EquipProto;

    protected override async Task OnOpen()
    {
        Element[] places = [View.content1Group, View.content2Group, View.content3Group,
            View.content4Group, View.content5Group, View.content6Group,
            View.content7Group, View.content8Group];
        ring = new WheelRing(View.wheelGroup, View.itemDescriptionGroup, View.item1Button,
            View.item2Button, View.item3Button, View.item4Button,
            View.item5Button, View.item6Button, View.item7Button, View.item8Button) { Selected = ActiveSlot };
        View.wheelGroup.On<PointerDownEvent>(e => Choose(ring.Find(e)));
        View.closeButton.onClick = static () => UIManager.Close(PanelEnum.HandheldWheel).Forget();
        View.lastButton.onClick = () => Step(-1);
        View.nextButton.onClick = () => Step(1);
        UIManager.Close(PanelEnum.PoseWheel).Forget();
        TakeInput<HandheldWheelMode>();
        for (var slot = 0; slot < places.Length; slot++)
            if (await UIManager.CreateWidget<WheelOptionWidget>() is { } option)
            {
                options.Add(option);
                places[slot].Add(option.RootElement!);
                option.SetData(WeaponWheel.Number, slot);
            }
        // Tiles run from bare hands through the weapons without rounds to the small items. Two
        // such weapons and three items give -1, -3, -2, 0, 1, 2.
        foreach (var place in Enumerable.Range(-Blades.Count, Blades.Count).Select(static place => place + BareHands).Prepend(BareHands)
            .Concat(Enumerable.Range(0, Hands?.HandItemList.Count ?? 0)))
            if (await UIManager.CreateWidget<HeldItemIconWidget>() is { } tile)
            {
                tiles.Add(tile);
                View.bulletsScrollView.AddElement(tile.RootElement!);
                tile.Chosen = Take;
                tile.Show(place, null, 0, isSelected: false);
            }
        // Create a widget for each kind of round that a gun can take. Their number is that of the gun with the most kinds.
        for (var kind = 0; kind < ConfigLoader.GunMap.Values.Select(static gun => gun.bulletId.Count).DefaultIfEmpty().Max(); kind++)
            if (await UIManager.CreateWidget<WheelBulletSelectWidget>() is { } round)
            {
                rounds.Add(round);
                View.bulletsScrollView.AddElement(round.RootElement!);
            }
        // The tiles were created empty and get their contents here.
        Refresh();
    }

    protected override Task OnShow()
    {
        if (Hands is not { } hands)
            return Task.CompletedTask;
        Listen(InventoryEvents.WheelWeaponChanged, () =>
        {
            // Must precede the refresh, which reads the selected slot to decide between small
            // items and rounds.
            ring.Selected = ActiveSlot;
            RefreshRounds();
        });
        Listen(InventoryEvents.AnyItemUpdate, RefreshRounds);
        Listen<int>(hands, DataSignalType.HoldItemModified, _ => Refresh());
        Listen<int>(hands, DataSignalType.HoldItemListModified, _ => Refresh());
        return Task.CompletedTask;
    }

    /// <summary>
    /// Yields -1, which Choose ignores, while the ring doesn't exist yet.
    /// </summary>
    protected override void OnUpdate(float deltaTime) => Choose(ring?.ReadPad() ?? -1);

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(options);
        MuiUtil.ClearWidgets(tiles);
        MuiUtil.ClearWidgets(rounds);
    }

    /// <summary>
    /// Bag cells of the weapons that need no rounds. Their tiles on the wheel have the indices BareHands - 1, BareHands - 2 and so on.
    /// </summary>
    static List<int> Blades => Bag.WheelToItems[WeaponWheel.Number][HandSlot];

    static void Take(int place)
    {
        // Bare hands and small items are handled by the hold component. The others go through the
        // server, with the place turned into an index of Blades: -2 gives 0 and -3 gives 1.
        if (place >= BareHands)
            PlayerManager.Controller?.HoldComp.ChangeHold(place);
        else
            NetCmd.AddItemToCommonWheel(new AddItemToCommonWheelReq
                { WheelCfgId = WeaponWheel.Number, SlotCfgId = RowOf(HandSlot),
                BackpackCellIndex = Blades[BareHands - 1 - place] }).Forget();
    }

    /// <summary>Asks the server to take the slot's item into the hand, or uses the medicine.</summary>
    void Choose(int slot)
    {
        if (slot < 0 || slot >= options.Count || !options[slot].IsValid)
            return;
        // Medicine is used at once from the slot's first cell, so the selection stays on the
        // previous slot.
        if (slot == WheelOptionWidget.MedicineSlot)
        {
            StoreManager.Backpack.Op.UseItem(Bag.WheelToItems[WeaponWheel.Number][slot][0], null);
            return;
        }
        // The ring moves before the server answers. The request is left out when the bag already
        // has this slot as the active one.
        ring.Selected = slot;
        if (slot != ActiveSlot)
            NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = WeaponWheel.Number,
                SlotCfgId = RowOf(slot) }).Forget();
        Refresh();
    }

    /// <summary>
    /// Requests name a slot by its id in the wheel's configuration, not by its position on the
    /// wheel.
    /// </summary>
    static int RowOf(int slot) => ConfigLoader.QuickActionPanelMap[WeaponWheel.Number].slots[slot];

    /// <summary>Takes the next or previous weapon of the same slot into the hand.</summary>
    void StepWeapon(int way)
    {
        var cells = Bag.WheelToItems[WeaponWheel.Number][ring.Selected];
        if (cells.Count < 2)
            return;
        // Adding the count keeps the sum from going negative: with three weapons, stepping back
        // from 0 gives (0 - 1 + 3) % 3 = 2. An index of -1, for nothing selected, counts as 0.
        var next = (Math.Max(Bag.WheelSelectedIndex[WeaponWheel.Number][ring.Selected], 0) + way + cells.Count) % cells.Count;
        NetCmd.AddItemToCommonWheel(new AddItemToCommonWheelReq
            { WheelCfgId = WeaponWheel.Number, SlotCfgId = RowOf(ring.Selected), BackpackCellIndex = cells[next] }).Forget();
    }

    /// <summary>
    /// Takes the next or previous item into the hand. Skips empty places; bare hands come between the last item and the first.
    /// </summary>
    void Step(int way)
    {
        if (ring.Selected != HandSlot)
        {
            StepWeapon(way);
            return;
        }
        var shown = tiles.FindAll(static tile => tile.Item != null);
        // Wraps like StepWeapon, but over tiles with an item. Bare hands have item 0 rather than
        // null, so they take part.
        if (shown.Count > 1)
            Take(shown[(Math.Max(shown.FindIndex(static tile => tile.IsSelected), 0) + way + shown.Count) % shown.Count].Index);
    }

    void Refresh()
    {
        if (!HasView || Hands is not { } hands)
            return;
        // The selected weapon counts as held just while the hand slot is active. Index 1 then
        // becomes place -3; otherwise the held place is HandItemIndex.
        var blade = ActiveSlot == HandSlot ? Bag.WheelSelectedIndex[WeaponWheel.Number][HandSlot] : -1;
        var held = blade >= 0 ? BareHands - 1 - blade : hands.HandItemIndex;
        foreach (var tile in tiles)
        {
            var place = tile.Index;
            // The cast turns negative places into huge numbers, so one comparison checks both ends
            // of the range. The same trick rejects small items in the lookup of Blades below.
            var thing = (uint)place < (uint)hands.HandItemList.Count ? hands.HandItemList[place]?.NormalItem : null;
            var weapon = BareHands - 1 - place;
            // 0 stands for bare hands and null for an empty place, which Step and the counters
            // leave out.
            var item = place == BareHands ? 0 : (uint)weapon < (uint)Blades.Count ? Bag.GetItemByIndex(Blades[weapon])?.CfgId
                : thing is { PropId: > 0, Quantity: > 0 } ? thing.PropId : (int?)null;
            tile.Show(place, item, thing?.Quantity ?? 1, place == held);
        }
        // Comes after the tiles are filled, since it hides them when a weapon slot is selected.
        ShowRounds();
        if (ring.Selected != HandSlot)
        {
            ShowWeapon();
            return;
        }
        var shown = tiles.FindAll(static tile => tile.Item != null);
        // With nothing selected this is -1, so the position reads 0 and the hand counts as bare.
        // The third of five tiles reads 3 and 5.
        var chosen = shown.FindIndex(static tile => tile.IsSelected);
        var inHand = chosen < 0 ? 0 : shown[chosen].Item ?? 0;
        View.itemNameLabelPro.value = ConfigLoader.ItemMap.GetValueOrDefault(inHand)?.name ?? "#徒手";
        View.currentCountLabelPro.value = $"{chosen + 1}";
        View.maxCountLabelPro.value = $"{shown.Count}";
        options[HandSlot].ShowHeld(inHand);
    }

    void ShowWeapon()
    {
        var cells = Bag.WheelToItems[WeaponWheel.Number][ring.Selected];
        var chosen = Math.Max(Bag.WheelSelectedIndex[WeaponWheel.Number][ring.Selected], 0);
        View.itemNameLabelPro.value = (uint)chosen < (uint)cells.Count ? Bag.GetItemByIndex(cells[chosen])?.Cfg?.name ?? "" : "";
        View.currentCountLabelPro.value = $"{chosen + 1}";
        View.maxCountLabelPro.value = $"{cells.Count}";
    }

    /// <summary>
    /// Rereads the weapon slots from the bag. The hand slot is skipped because Refresh sets it
    /// through ShowHeld while it is selected.
    /// </summary>
    void RefreshRounds()
    {
        for (var slot = 0; slot < options.Count; slot++)
            if (slot != HandSlot)
                options[slot].SetData(WeaponWheel.Number, slot);
        Refresh();
    }

    /// <summary>Shows the kinds of rounds that the chosen slot's gun takes and the player has, in place of the small items.</summary>
    void ShowRounds()
    {
        var cells = Bag.WheelToItems[WeaponWheel.Number][ring.Selected];
        var chosen = Math.Max(Bag.WheelSelectedIndex[WeaponWheel.Number][ring.Selected], 0);
        // Stays null for the hand slot, an empty slot or an item that is no weapon. No gun is then
        // found through it, and the round widgets are hidden.
        var weapon = ring.Selected != HandSlot && chosen < cells.Count ? Bag.GetItemByIndex(cells[chosen]) as ItemWeapon : null;
        var gun = ConfigLoader.GunMap.GetValueOrDefault(weapon?.WeaponCfgId ?? 0);
        if (ring.Selected != HandSlot)
            foreach (var tile in tiles)
                tile.RootElement!.IsShown = false;
        for (var kind = 0; kind < rounds.Count; kind++)
        {
            var item = kind < gun?.bulletId.Count ? gun.bulletId[kind] : 0;
            // Just the first kind of a gun can be endless. Its count of -1 is not zero, so it
            // stays visible without any in the bag.
            var isEndless = kind == 0 && gun != null && TraditionalMagazineComp.IsEndlessKind((int)gun.bulletType);
            var isLoaded = item != 0 && weapon!.WeaponData?.GunProperty?.BulletId == item;
            var count = isEndless ? -1 : Bag.GetItemAmount(item);
            // A loaded kind stays visible when the bag has none left; a kind that is neither
            // loaded nor in the bag is hidden.
            rounds[kind].RootElement!.IsShown = item != 0 && (count != 0 || isLoaded);
            if (item == 0)
                continue;
            rounds[kind].SetBulletData(item, count, TraditionalMagazineComp.AskForRounds);
            rounds[kind].ToggleSelected(isLoaded);
        }
    }
}
