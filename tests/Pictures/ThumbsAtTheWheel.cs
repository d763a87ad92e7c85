/*
 * Assembles the driver's screen from separate layouts: the general controls, the dashboard inside
 * the vehicle's HUD, the vehicle's buttons inside the controls, and a console with four seats.
 * Elements that don't belong in this picture are hidden by name, so a renamed one makes the test
 * fail with an exception.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>The driver's buttons on a touch screen.</summary>
public class ThumbsAtTheWheel : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var control = Place("Controls/Control");
        foreach (var hidden in new[] { "btn-handheldWheel", "gp-moves" })
            control.Find(hidden)!.IsShown = false;
        Place("Driving/DashBoardWidget", Place("Driving/VehicleHud"), "gp-dashBoard");
        var buttons = Place("Driving/VehicleControlWidget", control, "canvas-control");
        buttons.AddClass("screen");
        foreach (var hidden in new[] { "btn-seat", "btn-radio", "btn-roof", "btn-raise", "btn-leave" })
            buttons.Find(hidden)!.IsShown = false;
        var console = Place("Driving/VehicleMobileTopCon");
        console.Find("gp-fuelQuantity")!.IsShown = false;
        var seats = Find<MGridView>(console, "grid-seatSelection");
        for (var i = 0; i < 4; i++)
        {
            var seat = Layouts.Get("UI/Group_PC/Driving/ChooseSeatWidget.uxml").Make();
            // Only the first seat is marked as taken by the player.
            seat.Find("btn-chooseSeat")!.SetClass("selected", i == 0);
            seats.AddElement(seat);
        }
        // Marks the controls and all their ancestors up to the root, so that styles that depend on
        // the class apply at whatever level they look for it.
        for (var above = control; above != null; above = above.Parent)
            above.SetClass("touch", true);
    }
}
