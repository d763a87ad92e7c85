using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>A space in a garage.</summary>
public sealed class CarListGarageWidget : UIWidget<CarListGarageWidgetView>
{
    internal PersonalVehicleInfo? Vehicle { get; private set; }

    internal void SetVehicleInfo(PersonalVehicleInfo? vehicle, Action<PersonalVehicleInfo> chosen)
    {
        Vehicle = vehicle;
        View.carLabel.text = vehicle?.Name ?? "";
        Show(View.carLabel, vehicle != null);
        Show(View.emptyLabel, vehicle == null);
        Show(View.destroyedGroup, vehicle is { IsDead: true });
        Show(View.takenOutGroup, vehicle is { IsDead: false } && VehicleManager.TryQueryWithUniqueId(vehicle.UniqueId, out _));
        View.carListGarageButton.onClick = () =>
        {
            if (vehicle != null)
                chosen(vehicle);
        };

        static void Show(Element element, bool isShown) => element.Style.Display = isShown ? Display.Flex : Display.None;
    }

    internal void ToggleSelectedStyle(bool isSelected) => View.carListGarageButton.SetSelectedClass(isSelected);
}
