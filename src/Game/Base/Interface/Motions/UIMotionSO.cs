using Engine.Assets;

namespace Veyra.Base.Interface;

/// <summary>A short animation of elements. It is named after its file.</summary>
public sealed class UIMotionSO : DataAsset
{
    public bool autoPlay;
    public bool loop;

    /// <summary>Duration in seconds.</summary>
    public float duration;

    public List<UIElementMotion> motions = [];

    public string name => Path.GetFileNameWithoutExtension(Address);
}
