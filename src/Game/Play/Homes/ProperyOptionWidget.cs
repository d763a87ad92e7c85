/*
 * Fills one entry of a list of homes and reports its index, not the ID of the home, to onSelect
 * when clicked.
 */
using Veyra.Config;

namespace Veyra.Play.Homes;

/// <summary>A home in a list, with the number of free spaces in its garage.</summary>
public sealed class ProperyOptionWidget : UIWidget<ProperyOptionWidgetView>
{
    public void Init(int index, int houseId, int totalSpots, int emptySpots, Action<int> onSelect)
    {
        View.optionButton.onClick = () => onSelect(index);
        View.spotLabel.text = totalSpots > 0 ? $"{emptySpots} {GarageData.FreeOf(totalSpots)}" : "";
        // With 0 free of 4 spaces the label is marked; with a total of 0 it is empty and unmarked.
        View.spotLabel.SetClass("danger", totalSpots > 0 && emptySpots == 0);
        if (!ConfigLoader.HouseMap.TryGetValue(houseId, out var house))
            return;
        View.nameLabel.text = house.houseName;
        MuiUtil.ShowPicture(View.thumbnailImage, house.thumbnail.Length > 0 ? house.thumbnail : "UI/Signs/car.sign").Forget();
    }

    public void SetSelected(bool isSelected) => View.optionButton.SetSelectedClass(isSelected);
}
