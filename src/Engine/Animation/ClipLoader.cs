using Engine.Assets;

namespace Engine.Animation;

sealed class ClipLoader : IAssetLoader
{
    /// <summary>Stands in for a missing clip and leaves the body in its rest pose.</summary>
    static readonly Clip still = new()
        { Name = "missing", Bones = ["Hips"], FrameCount = 1, Rotations = [Quaternion.Identity], Places = [default] };

    public string Kind => ClipFile.Kind;

    public Type AssetType => typeof(Clip);

    public object Placeholder => still;

    public object Load(AssetFile file)
    {
        using var stream = file.Open();
        return ClipFile.Read(stream, file.Address);
    }
}
