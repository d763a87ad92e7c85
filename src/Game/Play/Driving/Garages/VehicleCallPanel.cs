/*
 * Shows one list for each garage that holds vehicles, above a countdown to the next delivery.
 * OnOpen runs the first Refresh, which fetches the garages and hands each list two callbacks:
 * Leave, and Refresh itself to load everything again. OnUpdate keeps the countdown current and
 * passes the frame time on to the lists.
 */
using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// <summary>Lists the player's vehicles by garage. They can be delivered to the player or repaired.</summary>
public sealed class VehicleCallPanel : UIPanel<VehicleCallView>
{
    readonly List<GarageListWidget> garages = [];
    /// <summary>
    /// Pause last written to the view. It starts at -1, which differs from a pause of 0, so the
    /// first ShowPause fills the view even if no delay is running.
    /// </summary>
    int shownTime = -1;

    protected override async Task OnOpen()
    {
        TakeInput<PhoneMode>();
        AudioManager.Play2DAudio("Vo_CarDeliver_Ask");
        View.technicianTitleLabelPro.value = "#需要我运送哪辆车，老板？";
        View.closeButton.onClick = Leave;
        ListenInput(InputEventId.PhoneOnEsc, Leave);
        View.disableGroup.IsShown = View.emptyGroup.IsShown = false;
        ShowPause();
        await UIManager.PreloadWidget<VehicleCallSlotWidget>();
        await Refresh();
    }

    protected override void OnUpdate(float deltaTime)
    {
        ShowPause();
        foreach (var garage in garages)
            garage.Update(deltaTime);
    }

    protected override void OnClose() => EventManager.SendEvent(HudEvents.PhoneGrayEvent, false);

    protected override void OnClear() => MuiUtil.ClearWidgets(garages);

    async Task Refresh()
    {
        await StoreManager.Garage.Op.Fetch();
        // The panel may have closed during the fetch, and then there is no view to fill.
        if (!HasView)
            return;
        var count = 0;
        foreach (var garage in StoreManager.Garage.Data.Garages.Values.Where(static garage => garage.VehicleCount > 0))
        {
            // Lists are reused by position: with two present and three garages to show, only the
            // third is created.
            if (count == garages.Count)
            {
                if (await UIManager.CreateWidget<GarageListWidget>() is not { RootElement: { } root } made || !HasView)
                    return;
                garages.Add(made);
                View.vehicleScrollView.AddElement(root);
            }
            garages[count++].Refresh(garage, Leave, () => Refresh().Forget());
        }
        View.emptyGroup.IsShown = count == 0;
    }

    void ShowPause()
    {
        if (VehicleService.Pause is var time && time == shownTime)
            return;
        shownTime = time;
        View.cdGroup.IsShown = time > 0;
        // 125 seconds are shown as 2 minutes and 5 seconds.
        View.timeLabel.text = Phrase.Of("{0}分钟{1}秒", time / 60, time % 60);
    }

    static void Leave() => UIManager.Close(PanelEnum.VehicleCall).Forget();
}
