using Engine;

namespace Veyra.Framework.Extension;

public static class ColorX
{
    /// Each channel has its own share of the way, from 0 to 1.
    public static Color Lerp(Color from, Color to, float[] t) => new(
        Mix(from.R, to.R, t[0]), Mix(from.G, to.G, t[1]), Mix(from.B, to.B, t[2]), Mix(from.A, to.A, t[3]));

    static float Mix(float from, float to, float t) => from + (to - from) * Math.Clamp(t, 0, 1);
}
