/*
 * Shows one garage as a row of tiles, with details, actions and fitting parts for the chosen
 * vehicle. SetGarageCfgId must be called after opening, because it sets the home and starts the
 * first Refresh. Refresh fetches the store, fills the tiles and ends in Choose, which a click on
 * an occupied tile also calls. Mending, selling and fitting lead back to Refresh, so the display
 * follows the server's data.
 */
using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// <summary>Shows the vehicles in one of the player's garages, and the available actions.</summary>
public sealed class GaragePanel : UIPanel<GarageView>
{
    readonly List<CarListGarageWidget> spaces = [];
    readonly List<FittedPartWidget> parts = [];
    int propertyCfgId;
    /// <summary>
    /// Unique ID of the chosen vehicle. It is kept as an ID so that Refresh can find the vehicle
    /// again in newly fetched data.
    /// </summary>
    uint chosen;
    /// <summary>
    /// Set by Choose and read by ShowPause, which runs on each update without access to the
    /// vehicle.
    /// </summary>
    bool isWreck;

    /// <summary>Seconds until the next delivery, as the button shows them; -1 if it must be refreshed.</summary>
    int shownPause = -1;

    static Vehicle? Outside(PersonalVehicleInfo vehicle) => VehicleManager.TryQueryWithUniqueId(vehicle.UniqueId, out var found)
        ? found : null;

    /// <summary>Shows the garage of the home with this ID.</summary>
    public async Task SetGarageCfgId(int propertyCfgId)
    {
        this.propertyCfgId = propertyCfgId;
        // Refresh and ShowParts create these widgets synchronously, so they are preloaded first.
        await Task.WhenAll(UIManager.PreloadWidget<CarListGarageWidget>(), UIManager.PreloadWidget<FittedPartWidget>());
        await Refresh();
    }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        // The details stay hidden until Choose gets a vehicle; in an empty garage they remain so.
        View.carGroup.IsShown = false;
        View.closeButton.onClick = () => Leave().Forget();
        ListenInput(InputEventId.CommonUIOnEsc, () => Leave().Forget());
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => ShowPause();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(spaces);
        MuiUtil.ClearWidgets(parts);
    }

    /// <summary>Closes the panel and returns to the list of garages, if the player has several.</summary>
    static async Task Leave()
    {
        await UIManager.Close(PanelEnum.Garage);
        if (StoreManager.Garage.Data.Garages.Count > 1)
            await UIManager.Open<GarageListPanel>();
    }

    async Task Refresh()
    {
        await StoreManager.Garage.Op.Fetch();
        // The panel may have been closed during the fetch, and the home may have no garage in the
        // store.
        if (!HasView || !StoreManager.Garage.Data.TryGetGarage(propertyCfgId, out var garage))
            return;
        View.garageNameLabel.text = Phrase.Of("{0}车库", Phrase.Of(ConfigLoader.HouseMap[propertyCfgId].houseName));
        View.currentCountLabel.text = $"{garage.FreeCount}";
        View.maxCountLabel.text = GarageData.FreeOf(garage.Spaces.Count);
        var vehicles = garage.Spaces.Values.ToArray();
        for (var i = 0; i < vehicles.Length; i++)
        {
            if (i == spaces.Count)
            {
                if (UIManager.CreateWidgetSync<CarListGarageWidget>() is not { RootElement: { } root } made)
                    return;
                spaces.Add(made);
                View.carsScrollView.AddElement(root);
            }
            spaces[i].SetVehicleInfo(vehicles[i], Choose);
        }
        // Keeps the earlier choice if that vehicle is still here. Otherwise, for example after a
        // sale, the first vehicle is chosen; with none at all, Choose gets null and hides the
        // details.
        Choose(vehicles.OfType<PersonalVehicleInfo>().FirstOrDefault(vehicle => vehicle.UniqueId == chosen)
            ?? vehicles.OfType<PersonalVehicleInfo>().FirstOrDefault());
    }

    void Choose(PersonalVehicleInfo? vehicle)
    {
        View.carGroup.IsShown = vehicle != null;
        if (vehicle == null)
            return;
        chosen = vehicle.UniqueId;
        foreach (var space in spaces)
            space.ToggleSelectedStyle(space.Vehicle == vehicle);
        View.carNameLabelPro.value = vehicle.Name;
        VehiclePicture.Show(View.modelImage, vehicle.Row, vehicle.Colors);
        View.insuranceButton.IsShown = vehicle.IsDamaged;
        View.insuranceLabel.text = $"¥{vehicle.Fee}";
        View.insuranceButton.onClick = () => VehicleService.AskToMend(vehicle, () => Refresh().Forget());
        View.sellButton.IsShown = vehicle.Worth > 0;
        View.worthLabel.text = $"¥{vehicle.Worth}";
        View.sellButton.onClick = () => VehicleService.AskToSell(vehicle, () => Refresh().Forget());
        isWreck = vehicle.IsDead;
        // Forces a redraw: the new choice may differ in isWreck while the pause is still the same
        // number.
        shownPause = -1;
        ShowPause();
        View.driveToMeButton.onClick = () => VehicleService.AskToBring(vehicle, static () => UIManager.Close(PanelEnum.Garage).Forget());
        ShowParts(vehicle);
    }

    /// <summary>Shows on the button when the next delivery is possible.</summary>
    void ShowPause()
    {
        // Called on each update, so the button is touched only when the number changes.
        if (VehicleService.Pause is var pause && pause == shownPause)
            return;
        shownPause = pause;
        // A wreck can't be brought whatever the pause is, so its button stays disabled and its
        // label is made with 0 instead of the countdown.
        View.driveToMeButton.SetClass("disable", isWreck || pause > 0);
        View.driveToMeLabel.text = VehicleService.Offer(isWreck ? 0 : pause);
    }

    /// <summary>Lists the parts that fit the vehicle. They can only be installed while the vehicle is outside of the garage.</summary>
    void ShowParts(PersonalVehicleInfo vehicle)
    {
        var outside = Outside(vehicle);
        var fitting = ConfigLoader.VehicleAppendixMap.Values
            .Where(part => VehicleAppendixComp.IsValid(part, vehicle.BaseInfo!.VehicleBaseId)).ToArray();
        View.partsHintLabel.IsShown = outside == null && fitting.Length > 0;
        // Runs to the larger count so that surplus entries get hidden. With 2 fitting parts and 5
        // entries, entries 0 and 1 are filled and 2 to 4 disappear.
        for (var i = 0; i < Math.Max(fitting.Length, parts.Count); i++)
        {
            if (i == parts.Count)
            {
                if (UIManager.CreateWidgetSync<FittedPartWidget>() is not { RootElement: { } root } made)
                    return;
                parts.Add(made);
                View.partsGroup.Add(root);
            }
            parts[i].RootElement!.IsShown = i < fitting.Length;
            if (i < fitting.Length)
                ShowPart(parts[i], fitting[i]);
        }

        void ShowPart(FittedPartWidget entry, VehicleAppendix part)
        {
            var isFitted = vehicle.BaseInfo!.AppendixList.Contains(part.id);
            // A null action makes the entry look disabled. An installed part therefore gets an
            // empty action, which keeps it highlighted though a click does nothing; a part that
            // isn't installed gets null while the vehicle isn't outside.
            entry.Show(part, isFitted, isFitted, isFitted ? static () => { } : outside == null ? null : () => Fit(outside, part).Forget());
        }
    }

    async Task Fit(Vehicle outside, VehicleAppendix part)
    {
        // AppendixList comes from the fetched data, so the part shows as installed only after a
        // refresh.
        if (await VehicleService.Fit(outside, part))
            await Refresh();
    }
}
