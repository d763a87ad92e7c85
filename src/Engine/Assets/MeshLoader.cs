/*
 * Loads binary mesh files, and renews a mesh in use by giving it the newer one's data, so existing
 * references stay valid.
 */
using Engine.Drawing;

namespace Engine.Assets;

sealed class MeshLoader : IAssetLoader
{
    public string Kind => MeshFile.Kind;

    public Type AssetType => typeof(Mesh);

    public object Placeholder => Mesh.Missing;

    public object Load(AssetFile file)
    {
        using var stream = file.Open();
        return new Mesh(MeshFile.Read(stream), file.Address);
    }

    public bool TryRenew(object asset, object newer)
    {
        ((Mesh)asset).Data = ((Mesh)newer).Data;
        return true;
    }
}
