using System.Numerics;

namespace Veyra.Framework.Extension;

public static class Vector4X
{
    /// Each component has its own share of the way, which may lie beyond its ends.
    public static Vector4 Lerp(Vector4 from, Vector4 to, float[] t) => from + (to - from) * new Vector4(t);
}
