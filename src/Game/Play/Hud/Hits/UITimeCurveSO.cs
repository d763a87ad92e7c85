using Engine.Assets;

namespace Veyra.Play.Hud;

/// How long something of the interface lives, and a value that changes meanwhile.
public sealed class UITimeCurveSO : DataAsset
{
    /// In seconds.
    public float time;

    public Curve curve = new([]);
}
