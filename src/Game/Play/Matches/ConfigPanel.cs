/*
 * Lets the player pack for a run while the match is in its Ready state. The selection itself lives
 * in the match store: clicks on items and cars pass a new one to Pack, and Refresh redraws list,
 * totals, car marks and confirm button from the store when the match changes. OnOpen builds the
 * panel in steps with awaits between them, so the view is checked again after loading. A countdown
 * runs to the match's end stamp, and leaving the Ready state closes the panel.
 */
using System.Globalization;
using Veyra.Config;
using Veyra.Play.Driving.Rent;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Preparation for a loot run: the player chooses items up to a weight limit, and one of his cars.</summary>
public sealed class ConfigPanel : UIPanel<ConfigView>
{
    ConfigItemConWidget? items;
    ConfigConfirmWidget? confirm;
    readonly List<VehicleListOptionWidget> cars = [];
    ModelPart? picture;
    int clock = -1;

    static StoreMatchInfoData Match => StoreManager.MatchInfo.Data;

    /// <summary>
    /// Limit in kilograms, or 0 if the rules yield none. The bag button's weight bar also uses it.
    /// </summary>
    internal static double MostWeight => LootRunRules.MostWeight(ConfigLoader.Setting, ConfigLoader.BackpackInitMap) ?? 0;

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        items = await UIManager.CreateWidget<ConfigItemConWidget>();
        confirm = await UIManager.CreateWidget<ConfigConfirmWidget>();
        // The panel may have been closed during the awaits, and the lines below need its view.
        if (!HasView)
            return;
        View.contentGroup.Add(items!.RootElement!);
        View.contentGroup.Add(confirm!.RootElement!);
        items.SetData(Choose);
        confirm.SetData(static () => NetCmd.PlayReadyFinish(new PlayReadyFinishReq()));
        Listen(MatchEvents.MatchChanged, Refresh);
        // A repair changes the item and not the match, so it needs its own redraw to clear the
        // broken mark.
        Listen(InventoryEvents.WeaponRepaired, _ => Refresh());
        Listen(MatchEvents.MatchStateChanged, static state =>
        {
            if (state != MatchStateProto.Ready)
                UIManager.Close(PanelEnum.Config).Forget();
        });
        clock = TimeManager.StartCountdownByEndTime(Match.EndStamp,
            left => View.timeDisplayLabelPro.value = TimeManager.GetTimeFormat(left), null);
        Refresh();
        await ShowCars();
        if (DataManager.Player?.BaseInfo is { } own && await MuiModelTool.ShowModel((ConfigEnum.Gender)own.Gender,
            own.PartList.Values.Select(static part => new Protocol.AvatarPart { PartId = part.PartId, ItemId = part.ItemId }),
            720, 960) is { } shown)
        {
            // If the view went away while the model loaded, picture is still unset and OnClear
            // could not find this model, so it is released here.
            if (HasView)
                (picture = shown).ShowIn(View.modelImage);
            else
                MuiModelTool.ClearModel(shown.index);
        }
    }

    protected override void OnClose()
    {
        // Ends the countdown, whose callback writes to a label of this view.
        TimeManager.CancelCountdown(clock);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear()
    {
        MuiModelTool.ClearModel(picture?.index ?? 0);
        items?.Clear();
        confirm?.Clear();
        MuiUtil.ClearWidgets(cars);
    }

    /// <summary>
    /// Weight of the whole stack: 3 pieces of 0.5 kg give 1.5. Weapons and empty cells count as 0,
    /// so guns never use up the limit.
    /// </summary>
    internal static float WeightOf(Inventory.Item? item) =>
        item == null || item is ItemWeapon ? 0 : MuiUtil.GetItemWeight(item.CfgId) * item.Amount;

    async Task ShowCars()
    {
        await UIManager.PreloadWidget<VehicleListOptionWidget>();
        await StoreManager.Garage.Op.Fetch();
        if (!HasView)
            return;
        // Goes through the spaces of all garages and skips empty ones and vehicles that are not
        // cars. Dead cars are listed too, but Show gets false for them.
        foreach (var own in StoreManager.Garage.Data.Garages.Values.SelectMany(static garage => garage.Spaces.Values))
            if (own?.Row is { vechicleType: ConfigEnum.VehicleType.Car } row
                && UIManager.CreateWidgetSync<VehicleListOptionWidget>() is { } car)
            {
                cars.Add(car);
                View.configVehicleGroup.Add(car.RootElement!);
                // Choosing the selected car again deselects it. The player then takes no car along.
                car.Init(row, static chosen => StoreManager.MatchInfo.Op.Pack(Match.TakeItem.ToArray(),
                    chosen.Own!.UniqueId == Match.Vehicle ? 0 : chosen.Own.UniqueId));
                car.Show(own, !own.IsDead);
            }
        View.vehicleGroup.IsShown = cars.Count > 0;
        // The first Refresh ran before the cars existed, so the selected one gets its mark here.
        Refresh();
    }

    /// <summary>Takes an item along, or leaves it. Shows why an item is too heavy, and offers to repair a worn-out gun.</summary>
    static void Choose(int cell)
    {
        var taken = Match.TakeItem.ToHashSet();
        var bag = StoreManager.Backpack.Data;
        // Remove succeeds if the item was already taken, so leaving one behind skips the checks
        // for wear and weight.
        if (!taken.Remove(cell))
        {
            if (bag.GetItemByIndex(cell) is { } gun && StoreBackpackData.IsBroken(gun))
            {
                WeaponInventoryWidget.AskToRepair(gun);
                return;
            }
            // Adds up what is packed and tests it together with the new item: 28 kg packed and a
            // stack of 3 kg are checked as 31 against the limit.
            var packed = taken.Sum(one => WeightOf(bag.GetItemByIndex(one)));
            if (LootRunRules.IsTooHeavy(packed + WeightOf(bag.GetItemByIndex(cell)), MostWeight))
            {
                MuiUtil.Refuse("#太重了，拿不动");
                return;
            }
            taken.Add(cell);
        }
        // Pack takes items and vehicle together, so the current car is passed along unchanged.
        StoreManager.MatchInfo.Op.Pack(taken, Match.Vehicle);
    }

    void Refresh()
    {
        if (!HasView)
            return;
        // Drops indices for which the bag has no item, so they don't enter the sums.
        var taken = Match.TakeItem.Select(StoreManager.Backpack.Data.GetItemByIndex).OfType<Inventory.Item>().ToArray();
        View.totalValueAmountLabelPro.value =
            MuiUtil.GetMoneyIntString(taken.Sum(static item => MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount));
        View.currentItemLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{taken.Sum(WeightOf):0.0}");
        View.maxItemLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"/ {MostWeight:0.0} kg");
        items?.Refresh(Match.TakeItem.ToHashSet());
        foreach (var car in cars)
            car.ToggleSelectedStyle(car.Own?.UniqueId == Match.Vehicle);
        confirm?.Refresh(Match);
    }
}
