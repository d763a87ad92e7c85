using Engine.Assets;

namespace Veyra.Play.Hud;

/// <summary>Settings of an animated element: how long it is shown, and a value that changes during this time.</summary>
public sealed class UITimeCurveSO : DataAsset
{
    /// <summary>Seconds for which the element is shown.</summary>
    public float time;

    public Curve curve = new([]);
}
