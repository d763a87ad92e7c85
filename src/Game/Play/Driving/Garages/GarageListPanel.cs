/*
 * Fetches the garages on opening and adds one entry for each, ordered by garage ID.
 */
namespace Veyra.Play.Driving.Garages;

/// <summary>Lists the player's garages.</summary>
public sealed class GarageListPanel : UIPanel<GarageListView>
{
    readonly List<GarageListItemWidget> items = [];

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = Leave;
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        // The result isn't checked: after a failed fetch the store still holds its earlier
        // garages, and those are listed.
        await StoreManager.Garage.Op.Fetch();
        if (!HasView)
            return;
        foreach (var garage in StoreManager.Garage.Data.Garages.Values.OrderBy(static garage => garage.GarageCfgId))
        {
            // Creating an entry is asynchronous too, so the view may be gone before the entry can
            // be added.
            if (await UIManager.CreateWidget<GarageListItemWidget>() is not { RootElement: { } root } item || !HasView)
                return;
            items.Add(item);
            item.SetGarageData(garage);
            View.propertyScrollView.AddElement(root);
        }
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(items);

    static void Leave() => UIManager.Close(PanelEnum.GarageList).Forget();
}
