using System.Numerics;

namespace Veyra.Framework.Extension;

public static class Vector2X
{
    /// Each axis has its own share of the way, from 0 to 1.
    public static Vector2 Lerp(Vector2 from, Vector2 to, float[] t) => from + (to - from) * Vector2.Clamp(new Vector2(t), Vector2.Zero, Vector2.One);
}
