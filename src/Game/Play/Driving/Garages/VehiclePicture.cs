using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// <summary>
/// Shows the photo of a vehicle in its colours. Two more photos lie above that of the unpainted vehicle: one of what the first colour
/// paints, one of what the second does.
/// </summary>
static class VehiclePicture
{
    static readonly string[] layers = ["First", "Second"];

    /// <summary>Shows a vehicle that has one colour, two, or none, which means that it isn't painted.</summary>
    internal static void Show(Element picture, VehicleBase? row, params IReadOnlyList<Color> colors)
    {
        MuiUtil.ShowPicture(picture, row?.imageResources).Forget();
        for (var i = 0; i < layers.Length; i++)
        {
            if (picture.Find<Element>(layers[i]) is not { } layer)
            {
                layer = new Element { Name = layers[i], Picking = Picking.Ignore };
                (layer.Style.Position, layer.Style.BackgroundSize) = (Position.Absolute, BackgroundSize.Contain);
                layer.Style.Width = layer.Style.Height = Length.Percent(100);
                picture.Add(layer);
            }
            layer.IsShown = row != null && i < colors.Count;
            if (!layer.IsShown)
                continue;
            layer.Style.BackgroundTint = colors[i];
            MuiUtil.ShowPicture(layer, $"{Path.ChangeExtension(row!.imageResources, null)}{layers[i]}.webp").Forget();
        }
    }
}
