using Engine.Assets;

namespace Veyra.Gameplay.Modules.BigWorld;

/// How a thing is held and used.
public sealed class HoldItemData : DataAsset
{
    /// A template.
    public string model = "";

    public float modelScale = 1;

    /// The bone in which it lies, and how: metres and Euler angles.
    public string PivotName = "";

    public Vector3 HoldItemPos, HoldItemRot;

    /// What he plays when he uses it; without it the thing is only held.
    public string StartAnimation = "";

    /// Heard whenever that movement says so.
    public string StartEventName = "";

    /// Nothing is left after it was used.
    public bool IsDisappear;
}
