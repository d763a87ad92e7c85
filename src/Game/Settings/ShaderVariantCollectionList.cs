/*
 * Lists the paths of the shader collections that ShaderVariantCollectionManager loads and
 * compiles.
 */
using Engine.Assets;

namespace Veyra.Gameplay;

public sealed class ShaderVariantCollectionList : DataAsset
{
    public List<string> svcFilePaths = [];
}
