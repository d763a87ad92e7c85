/*
 * Places the touch layout of each vehicle in turn, lets it settle for 0.2 seconds and adds its
 * picture to a sheet with two columns.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>The touch buttons on a bicycle, in a boat, in an aeroplane and in a helicopter.</summary>
public class ThumbsAboard : InterfacePicture
{
    static readonly string[] layouts = ["BicycleStick", "BoatRace", "Biplane", "Helicopter"];

    protected override void Build() => ShowGround();

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var layout in layouts)
        {
            var screen = Place($"Driving/VehicleMobile{layout}");
            // "BicycleStick" looks for "gp-joystickBicycle". A layout without such an area gets no
            // stick.
            if (screen.Find("gp-joystick" + layout.Replace("Stick", "")) is { } area)
                area.Add(Layouts.Get("UI/Group_PC/Controls/JoystickAreaWidget.uxml").Make());
            Stage.Run(0.2f);
            moments.Add(Graphics.Read().Resized(640, 360));
            // Otherwise the next layout would be drawn together with this one.
            screen.Parent!.Remove(screen);
        }
        return Walking.Sheet.Of(moments, 2);
    }
}
