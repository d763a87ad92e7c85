/*
 * Offers the paints of one vehicle and the player's houses, and hands the choice to the caller.
 * OnOpen preloads the option widgets, which Init then creates synchronously, so Init belongs after
 * opening. Clicks end in SelectColor or SelectHouse, which move the marks and keep the chosen
 * index. The panel buys nothing itself: it passes the colour's index and the house's id to the
 * confirm callback, and SetBusy lets the caller block the button.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// <summary>Lets the player choose the colour of a vehicle and the garage for its delivery.</summary>
public sealed class VehicleStoreDetailPanel : UIPanel<VehicleStoreDetailView>
{
    readonly List<ColorOptionWidget> colors = [];
    readonly List<BtnNavWidget> places = [];
    List<VehicleHouseInfo> houses = [];
    VehicleProduct? product;
    /// <summary>
    /// Both are indexes, into the product's colorList and into houses. A house of -1 means that
    /// none is selected.
    /// </summary>
    int color, house = -1;
    bool isBusy;
    Action? closed;

    /// <summary>
    /// The test for -1 must come before the list is accessed.
    /// </summary>
    bool CanPurchase => !isBusy && house >= 0 && FreeIn(houses[house]) > 0;

    /// <summary>
    /// Shows the colours and garages to choose from. <paramref name="color"/> is the index of the colour in which the vehicle is shown.
    /// </summary>
    public void Init(VehicleProduct product, int color, List<VehicleHouseInfo> houses, Action<int> paint, Action<int, int> confirm,
        Action closed)
    {
        (this.product, this.houses, this.closed) = (product, houses, closed);
        for (var i = 0; i < product.colorList.Count; i++)
        {
            var option = UIManager.CreateWidgetSync<ColorOptionWidget>()!;
            option.Init(i, ConfigLoader.VehicleColorMap[product.colorList[i]], chosen =>
            {
                paint(chosen);
                SelectColor(chosen);
            });
            colors.Add(option);
            View.colorScrollView.AddElement(option.RootElement!);
        }
        for (var i = 0; i < houses.Count; i++)
        {
            var option = UIManager.CreateWidgetSync<BtnNavWidget>()!;
            // A house that the table lacks gets an empty name, so its option still appears with
            // the number of free spots.
            var name = ConfigLoader.HouseMap.GetValueOrDefault(houses[i].HourseId)?.houseName.TrimStart('#') ?? "";
            option.Init(i, $"{Phrase.Of(name)}  {FreeIn(houses[i])} {GarageData.FreeOf(houses[i].Spots.Count)}", SelectHouse);
            places.Add(option);
            View.propertyScrollView.AddElement(option.RootElement!);
        }
        View.emptyLabel.IsShown = !houses.Exists(static house => FreeIn(house) > 0);
        View.priceLabel.Written = Prices.GetMoneyByCostId(product.originalPrice[0]);
        // Reads the fields at the click, so the latest choice counts. Here this.color is the
        // field, whereas color alone would be the parameter with the initial colour.
        View.confirmButton.onClick = () =>
        {
            if (CanPurchase)
                confirm(this.color, houses[house].HourseId);
        };
        SelectColor(color);
        // Selects the first house with a free spot: with 0, 2 and 3 free spots, index 1. If all
        // are full, FindIndex returns -1 and Math.Max gives 0, the first house; if there are no
        // houses, it stays -1.
        SelectHouse(Math.Max(houses.FindIndex(static house => FreeIn(house) > 0), houses.Count > 0 ? 0 : -1));
    }

    public void SetBusy(bool isBusy)
    {
        this.isBusy = isBusy;
        // Ending the busy state isn't enough to enable the button: the selected house must have a
        // free spot as well.
        View.confirmButton.IsEnabled = CanPurchase;
    }

    protected override async Task OnOpen()
    {
        View.colorScrollView.LayInRows();
        View.propertyScrollView.LayInRows();
        View.closeButton.onClick = () => UIManager.Close(this).Forget();
        await UIManager.PreloadWidget<ColorOptionWidget>();
        await UIManager.PreloadWidget<BtnNavWidget>();
    }

    protected override void OnClose() => closed?.Invoke();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(colors);
        MuiUtil.ClearWidgets(places);
    }

    /// <summary>
    /// A spot whose VehicleUnique is 0 counts as free, so a house with the values 7, 0, 0 has two.
    /// </summary>
    static int FreeIn(VehicleHouseInfo house) => house.Spots.Count(static spot => spot.VehicleUnique == 0);

    void SelectColor(int index)
    {
        color = index;
        for (var i = 0; i < colors.Count; i++)
            colors[i].SetSelected(i == index);
    }

    /// <summary>
    /// Accepts -1, which matches no option, as Init numbers them from 0. All marks are then cleared
    /// and the button is disabled.
    /// </summary>
    void SelectHouse(int index)
    {
        house = index;
        foreach (var place in places)
            place.SetSelected(place.Index == index);
        View.confirmButton.IsEnabled = CanPurchase;
    }
}
