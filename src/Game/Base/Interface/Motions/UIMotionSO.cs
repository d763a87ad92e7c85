using Engine.Assets;

namespace Veyra.Base.Interface;

/// A short animation of elements. Its file's name is the motion's name.
public sealed class UIMotionSO : DataAsset
{
    public bool autoPlay;
    public bool loop;

    /// In seconds.
    public float duration;

    public List<UIElementMotion> motions = [];

    public string name => Path.GetFileNameWithoutExtension(Address);
}
