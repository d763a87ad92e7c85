/*
 * Turns asset files of kind "entities" into an EntityScene, whose constructor already checks the
 * header.
 */
using Engine.Assets;

namespace Engine.Entities;

public sealed class EntitySceneLoader : IAssetLoader
{
    public const string FileKind = "entities";

    public string Kind => FileKind;

    public Type AssetType => typeof(EntityScene);

    public object Load(AssetFile file) => new EntityScene(file.ReadAll());
}
