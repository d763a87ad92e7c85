using Engine.Assets;

namespace Engine.Animation;

sealed class ClipLoader : IAssetLoader
{
    /// Everything as it is at rest.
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
