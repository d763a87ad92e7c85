/*
 * Puts the driving screen together from its separate layouts and writes fixed values into it, so
 * no car has to run. Place adds a layout, either on its own or inside a named group of another
 * one, which must therefore be placed first.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>The driver's instruments and keys.</summary>
public class DriversView : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var hud = Place("Hud/HudDefault");
        Place("Hud/MiniMapWidget", hud, "gp-miniMap");
        Place("Hud/HudPhoneWidget", hud, "gp-phone");
        var drive = Place("Driving/VehicleHud");
        var gauge = Place("Driving/DashBoardWidget", drive, "gp-dashBoard");
        Find<MLabelPro>(gauge, "txtpro-speed").value = "128";
        Find<MLabel>(gauge, "txt-gear").text = "4";
        // One arc is full and the other partly filled, so the picture covers both.
        Find<MArcProgress>(gauge, "arcp-rpmBar").value = 1;
        Find<MArcProgress>(gauge, "arcp-rpmBarSurpass").value = 0.3f;
        Place("Driving/CarBrandWidget", drive, "gp-carBrand");
        var keys = Place("Driving/VehicleControl");
        // These names must exist in the layout, as a missing one throws here.
        foreach (var hidden in new[] { "gp-radio", "gp-rudder", "gp-stick", "gp-trick" })
            keys.Find(hidden)!.IsShown = false;
        var control = Place("Controls/Control");
        foreach (var hidden in new[] { "btn-handheldWheel", "gp-moves" })
            control.Find(hidden)!.IsShown = false;
        Find<MLabelPro>(Place("Driving/VehicleNameWidget", control, "gp-vehicleName"), "txtpro-vehicleName")
            .value = "Baywater Tradewind, Saloon";
    }
}
