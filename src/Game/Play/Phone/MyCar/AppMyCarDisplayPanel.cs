/*
 * Lists the player's vehicles, shows the figures of the chosen one and offers its repair or
 * delivery through one button. Refresh fetches the garages, ShowCars rebuilds the menu from them,
 * and SelectCar fills in the details, both for a click and for the initial choice. ShowOffer runs
 * on every update to follow the delivery pause, and skips the button while nothing has changed.
 */
using Veyra.Protocol;

namespace Veyra.Play.Phone.MyCar;

/// <summary>
/// The phone app for the player's vehicles. The player can have one delivered; destroyed vehicles must be repaired first.
/// </summary>
public sealed class AppMyCarDisplayPanel : UIPanel<AppMyCarDisplayView>
{
    readonly List<CarMenuInformationWidget> menu = [];
    readonly List<CarAttributeWidget> bars = [];
    PersonalVehicleInfo? chosen;

    /// <summary>Seconds until the next delivery, as the button shows them; -1 if it must be refreshed.</summary>
    int shownPause = -1;

    protected override async Task OnOpen()
    {
        View.backButton.onClick = () => GoBack();
        View.summonButton.onClick = Act;
        // Both stay hidden until ShowCars knows whether there are vehicles, so that the empty
        // notice doesn't appear during loading.
        View.introductionGroup.IsShown = View.emptyLabel.IsShown = false;
        await Task.WhenAll(UIManager.PreloadWidget<CarAttributeWidget>(), UIManager.PreloadWidget<CarMenuInformationWidget>());
        await Refresh();
    }

    protected override void OnUpdate(float deltaTime) => ShowOffer();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(menu);
        MuiUtil.ClearWidgets(bars);
    }

    /// <summary>Updates the button for repair or delivery. Deliveries are impossible for some time after each one.</summary>
    void ShowOffer()
    {
        // Without a chosen vehicle the pause isn't even read. Otherwise the button is rewritten
        // only when the value changes, for example from 5 to 4.
        if (chosen == null || VehicleService.Pause is var pause && pause == shownPause)
            return;
        shownPause = pause;
        View.summonLabel.text = chosen.IsDead ? Phrase.Of("修理 ¥{0}", chosen.Fee) : VehicleService.Offer(pause);
        // The pause blocks only deliveries: at a pause of 30, the button is enabled for a
        // destroyed vehicle and disabled for an intact one.
        View.summonButton.IsEnabled = chosen.IsDead || pause == 0;
    }

    async Task Refresh()
    {
        // If the fetch returns false, the current list stays. The view is checked after the wait,
        // because the panel may have closed meanwhile.
        if (await StoreManager.Garage.Op.Fetch() && HasView)
            ShowCars();
    }

    internal void ShowCars()
    {
        MuiUtil.ClearWidgets(menu);
        View.carMenuScrollView.content.Clear();
        foreach (var vehicle in StoreManager.Garage.Data.Garages.Values.SelectMany(static garage => garage.Spaces.Values)
            .OfType<PersonalVehicleInfo>())
            if (UIManager.CreateWidgetSync<CarMenuInformationWidget>() is { } entry)
            {
                entry.SetVehicleInfo(vehicle, SelectCar);
                menu.Add(entry);
                View.carMenuScrollView.AddElement(entry.RootElement!);
            }
        View.emptyLabel.IsShown = menu.Count == 0;
        View.introductionGroup.IsShown = menu.Count != 0;
        // The earlier choice is found again by its id, so it survives a rebuilt list. If it is
        // gone, or nothing was chosen yet, the first vehicle is taken.
        if (menu.Count > 0)
            SelectCar((menu.Find(entry => entry.Vehicle!.UniqueId == chosen?.UniqueId) ?? menu[0]).Vehicle!);
    }

    void SelectCar(PersonalVehicleInfo vehicle)
    {
        chosen = vehicle;
        foreach (var entry in menu)
            entry.SetSelected(entry.Vehicle == vehicle);
        View.carNameLabelPro.value = vehicle.Name;
        View.carNameLabelPro.SetClass("danger", vehicle.IsDead);
        ShowFigures(vehicle);
        // The new vehicle may need another text at the same pause, so the stored value is reset;
        // otherwise ShowOffer would return early.
        shownPause = -1;
        ShowOffer();
    }

    void ShowFigures(PersonalVehicleInfo vehicle)
    {
        MuiUtil.ClearWidgets(bars);
        View.carAttributeGroup.Clear();
        // A vehicle without a Row gets no bars.
        foreach (var (name, value) in vehicle.Row?.Figures ?? [])
            if (UIManager.CreateWidgetSync<CarAttributeWidget>() is { } bar)
            {
                bar.SetInfo(name, value);
                bars.Add(bar);
                View.carAttributeGroup.Add(bar.RootElement!);
            }
    }

    void Act()
    {
        // A repair fetches the list again through its callback, so that the button and name
        // reflect the new state; a delivery puts the phone away instead.
        if (chosen is { IsDead: true })
            VehicleService.AskToMend(chosen, () => Refresh().Forget());
        else if (chosen != null)
            VehicleService.AskToBring(chosen, static () => MuiPhoneTool.TryClosePhone().Forget());
    }
}
