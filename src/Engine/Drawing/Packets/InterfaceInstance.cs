/*
 * Packs a quad into ten vectors and replaces an unset size or clip with a usable one.
 */
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A piece of the interface in 160 bytes, in the layout that Interface.glsl reads.</summary>
[StructLayout(LayoutKind.Sequential)]
readonly struct InterfaceInstance
{
    /// <summary>
    /// The order of these fields is the layout in memory, so it can only change together with the
    /// shader.
    /// </summary>
    readonly Vector4 source, axes, place, slices, tint, clip, round, outerRound, corners, various;

    internal InterfaceInstance(in InterfaceQuad quad)
    {
        // Without a size, the quad is as large as its source rectangle.
        var size = quad.Size == default ? new Vector2(quad.Source.Z, quad.Source.W) : quad.Size;
        var color = quad.Tint;
        var alpha = color.A * quad.Opacity;
        source = quad.Source;
        axes = new Vector4(quad.Place.M11, quad.Place.M12, quad.Place.M21, quad.Place.M22);
        place = new Vector4(quad.Place.M31, quad.Place.M32, size.X, size.Y);
        slices = quad.Slices;
        // Colours are multiplied by alpha: red 1 with alpha 0.5 and opacity 0.5 is stored as 0.25.
        tint = new Vector4(color.R * alpha, color.G * alpha, color.B * alpha, alpha);
        // An all-zero clip means no clipping, hence the huge box.
        clip = quad.Clip == default ? new Vector4(-1e6f, -1e6f, 1e6f, 1e6f) : quad.Clip;
        round = quad.Round.Box;
        outerRound = quad.OuterRound.Box;
        corners = new Vector4(quad.Round.Radius, quad.Round.Turn, quad.OuterRound.Radius, quad.OuterRound.Turn);
        various = new Vector4(quad.SliceScale, quad.IsStraight ? 1 : 0, 0, 0);
    }
}
