using Veyra.Config;

namespace Veyra.Base.Authored;

public partial class SOCfgGASActorModel
{
    /// <summary>Returns the flag of the actor's model.</summary>
    public GameplayFlagItem GetActorPrefab() => actorModelAssetFlag;

    public bool HasActorID(GameplayFlagItem id) => id.id == actorID.id;
}
