using Veyra.Config;

namespace Veyra.Base.Authored;

public partial class SOCfgAssetFlagToPath
{
    public Template? GetPrefabByFlag(GameplayFlagItem flag) => Find(flag.id);

    public Template? GetPrefabByFlagId(int flagId) => Find(flagId);

    /// <summary>Creates an object from the flag's template, or returns null if there is none.</summary>
    public Engine.SceneObject? InstantiatePrefabByFlag(GameplayFlagItem flag, Transform? parent) =>
        InstantiatePrefabByFlagId(flag.id, parent);

    /// <inheritdoc cref="InstantiatePrefabByFlag"/>
    public Engine.SceneObject? InstantiatePrefabByFlagId(int flagId, Transform? parent) => Find(flagId)?.Instantiate(parent);
}
