/*
 * Lists garages as selectable options and passes the chosen home's ID to the Chosen callback.
 * OnCreate preloads the option widget, because RefreshGarages creates its rows synchronously; each
 * refresh replaces the previous rows.
 */
namespace Veyra.Play.Homes;

/// <summary>Lets the player choose a garage for a vehicle.</summary>
public sealed class CarStorageAddressChooseWidget : UIWidget<CarStorageAddressChooseWidgetView>
{
    readonly List<ProperyOptionWidget> options = [];

    /// <summary>Called with the ID of the chosen home.</summary>
    public Action<int>? Chosen { get; set; }

    public void RefreshGarages(IEnumerable<GarageData> garages)
    {
        MuiUtil.ClearWidgets(options);
        View.garageScrollView.content.Clear();
        foreach (var garage in garages)
            if (UIManager.CreateWidgetSync<ProperyOptionWidget>() is { } option)
            {
                // The last number is the free spaces: 10 spaces with 3 vehicles give 7. Chosen is
                // read only when an option calls back, so it may be set after the list is filled.
                option.Init(garage.PropertyCfgId, garage.PropertyCfgId, garage.Spaces.Count, garage.Spaces.Count - garage.VehicleCount,
                    house => Chosen?.Invoke(house));
                options.Add(option);
                View.garageScrollView.AddElement(option.RootElement!);
            }
    }

    public void ShowChooseTip(string carName) => View.tipLabel.text = Phrase.Of("选择在此资产存放{0}", carName);

    protected override Task OnCreate() => UIManager.PreloadWidget<ProperyOptionWidget>();

    protected override void OnClear()
    {
        // Releases the handler, so the cleared widget no longer refers to its owner.
        Chosen = null;
        MuiUtil.ClearWidgets(options);
    }
}
