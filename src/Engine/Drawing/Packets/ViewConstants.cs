using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// What all shaders know of a view. The same fields in the same order stand in Shaders/View.glsl.
[StructLayout(LayoutKind.Sequential)]
struct ViewConstants
{
    internal Matrix4x4 ViewProjection;

    /// From the world to the sun's shadow map: place from 0 to 1, and depth.
    internal Matrix4x4 SunView;

    /// From the corners of the screen back to directions in the world.
    internal Vector4 ScreenRight, ScreenUp, Forward;

    /// W: seconds.
    internal Vector4 Eye;

    /// W: share of the sky under clouds.
    internal Vector4 SunDirection;

    /// W: how wet the ground is.
    internal Vector4 Sun;

    /// Around sun or moon: its colour as seen, and how strongly it shines.
    internal Vector4 Halo;

    /// W: share of the signs that are lit, and of the shop windows.
    internal Vector4 Above, Below;

    /// W: how white the ground is with snow.
    internal Vector4 Zenith;

    internal Vector4 Horizon;

    /// W: density.
    internal Vector4 Haze;

    /// W: share of lit windows.
    internal Vector4 Lamps;

    /// From x and z in the world to the map from above: scale, then offset.
    internal Vector4 MapPlace;

    /// From x and z in the world to the picture of lamp light: scale, then offset.
    internal Vector4 LampPlace;

    /// X: darkness, y: size of a shadow texel in the map, z: 1 when alpha keeps the coverage in place of brightness,
    /// w: metres before a surface at which its own shadow no longer falls on it.
    internal Vector4 Various;

    /// For each crisp shadow, from places in the sun's map to those in its tile.
    internal Tiles Crisp;

    /// From x and z in the world to the rings on the water: scale, then offset. All 0 while the water is calm.
    internal Vector4 RipplePlace;

    /// X, y: which of the cubes that mirror the surroundings; z: share of the second, w: of both over the sky.
    internal Vector4 Probes;

    /// Towards the brighter side of the sky, as long as it is brighter.
    internal Vector4 Aside;

    /// <summary>A round part of the picture in which everything nearer than its subject fades: middle and radius in pixels; w: metres
    /// from the eye to the subject. All 0 when nothing fades.</summary>
    internal Vector4 Subject;

    /// The room that one looks into: from the world to metres from its middle, half its size, and its light from above, from below and
    /// from its lamp. Half a size below 0 when there is none.
    internal Vector4 RoomX, RoomY, RoomZ, RoomHalf, RoomAbove, RoomBelow, RoomLamp;

    /// Of lamps with shadows: from the world to their maps; place and range; light and the strength of their shadows. All 0 without.
    internal LampMatrices LampViews;
    internal LampVectors LampPlaces, LampLights;

    [System.Runtime.CompilerServices.InlineArray(LampShadows.Most)]
    internal struct LampMatrices
    {
        Matrix4x4 first;
    }

    [System.Runtime.CompilerServices.InlineArray(LampShadows.Most)]
    internal struct LampVectors
    {
        Vector4 first;
    }

    [System.Runtime.CompilerServices.InlineArray(CrispShadows.Most)]
    internal struct Tiles
    {
        Vector4 first;
    }
}
