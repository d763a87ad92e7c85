using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Constants of a view for all shaders. Shaders/View.glsl declares the same fields in the same order.</summary>
[StructLayout(LayoutKind.Sequential)]
struct ViewConstants
{
    internal Matrix4x4 ViewProjection;

    /// <summary>Matrix from the world to the sun's shadow map: position from 0 to 1, and depth.</summary>
    internal Matrix4x4 SunView;

    /// <summary>World vector from the middle of the picture to its right edge, one metre ahead.</summary>
    internal Vector4 ScreenRight;

    /// <summary>World vector from the middle of the picture to its top edge, one metre ahead.</summary>
    internal Vector4 ScreenUp;

    /// <summary>World direction through the middle of the picture.</summary>
    internal Vector4 Forward;

    /// <summary>Position of the camera. W is the time in seconds.</summary>
    internal Vector4 Eye;

    /// <summary>Direction towards the sun. W is the share of the sky that is covered by clouds.</summary>
    internal Vector4 SunDirection;

    /// <summary>Light of the sun. W is the wetness of the ground.</summary>
    internal Vector4 Sun;

    /// <summary>Colour of the glow around the sun or moon, and its strength in W.</summary>
    internal Vector4 Halo;

    /// <summary>Light from the sky. W is the share of signs that are lit.</summary>
    internal Vector4 Above;

    /// <summary>Light from the ground. W is the share of shop windows that are lit.</summary>
    internal Vector4 Below;

    /// <summary>Colour of the sky straight above. W is the amount of snow.</summary>
    internal Vector4 Zenith;

    /// <summary>Colour of the sky at the horizon. W is the angle by which the stars have turned around the pole.</summary>
    internal Vector4 Horizon;

    /// <summary>Light of the haze. W is its density.</summary>
    internal Vector4 Haze;

    /// <summary>Light of street lamps. W is the share of lit windows.</summary>
    internal Vector4 Lamps;

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to the city's height map.</summary>
    internal Vector4 MapPlace;

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to the texture of lamp light.</summary>
    internal Vector4 LampPlace;

    /// <summary>
    /// X: darkness. Y: width of a shadow map texel as a share of the map. Z: 1 if alpha stores coverage instead of brightness. W: distance
    /// in metres from a surface within which it casts no shadow on itself.
    /// </summary>
    internal Vector4 Various;

    /// <summary>For each shadow tile, the scale and offset from the sun's shadow map to the tile.</summary>
    internal Tiles Crisp;

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to the rings on the water. All 0 while the water is calm.</summary>
    internal Vector4 RipplePlace;

    /// <summary>X, Y: indices of two cube maps with reflections. Z: share of the second. W: strength of both over the sky.</summary>
    internal Vector4 Probes;

    /// <summary>Direction towards the brighter side of the sky. Its length is the strength of that light.</summary>
    internal Vector4 Aside;

    /// <summary>
    /// A round part of the picture in which objects nearer than the camera's subject fade. X, Y: centre in pixels. Z: radius in pixels. W:
    /// distance to the subject in metres. All 0 if nothing fades.
    /// </summary>
    internal Vector4 Subject;

    /// <summary>Transforms a world position to metres to the right of the middle of the nearest lit room.</summary>
    internal Vector4 RoomX;

    /// <summary>Transforms a world position to metres above the middle of the room.</summary>
    internal Vector4 RoomY;

    /// <summary>Transforms a world position to metres in front of the middle of the room.</summary>
    internal Vector4 RoomZ;

    /// <summary>Half the size of the room in metres. Negative if there is no room.</summary>
    internal Vector4 RoomHalf;

    /// <summary>Light from the room's ceiling.</summary>
    internal Vector4 RoomAbove;

    /// <summary>Light from the room's floor.</summary>
    internal Vector4 RoomBelow;

    /// <summary>Light of the room's lamp.</summary>
    internal Vector4 RoomLamp;

    /// <summary>For each lamp with shadows, the matrix from the world to its shadow map. All 0 without a lamp.</summary>
    internal LampMatrices LampViews;

    /// <summary>Position and range of each lamp with shadows.</summary>
    internal LampVectors LampPlaces;

    /// <summary>Light of each lamp with shadows. W is the strength of the shadows.</summary>
    internal LampVectors LampLights;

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
