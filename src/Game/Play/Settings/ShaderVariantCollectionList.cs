/*
 * Lists the asset paths of the shader collections, which ShaderVariantCollectionManager loads and
 * compiles in this order.
 */
using Engine.Assets;

namespace Veyra.Play.Settings;

public sealed class ShaderVariantCollectionList : DataAsset
{
    public List<string> svcFilePaths = [];
}
