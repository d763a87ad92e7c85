/*
 * Mirrors by negative scale.
 */
using System.Numerics;
using Engine.Interface;

namespace RUI;

/// <summary>An image that can be mirrored.</summary>
public sealed class RImage : RElement
{
    public enum Mirror { None, Horizontal, Vertical, HorizontalAndVertical }

    public Mirror mirror { get; set; }

    protected override Element Make()
    {
        var image = new MImage { Picking = Picking.Ignore };
        // Horizontal gives (-1, 1), Vertical (1, -1), and both together (-1, -1). Without
        // mirroring, the scale is left unset.
        if (mirror != Mirror.None)
            image.Style.Scale = new Vector2(mirror == Mirror.Vertical ? 1 : -1, mirror == Mirror.Horizontal ? 1 : -1);
        return image;
    }
}
