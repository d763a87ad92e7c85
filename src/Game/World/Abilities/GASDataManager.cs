using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>Loads the actor definitions and finds them by id.</summary>
public sealed class GASDataManager : BaseManager<GASDataManager>
{
    static readonly Dictionary<int, ActorModelBase> actors = [];

    public static ActorModelBase? GetActorCfg(int actorId) => actors.GetValueOrDefault(actorId);

    /// <summary>Creates a new object from the template that belongs to the flag. Returns null if there is none.</summary>
    public static async Task<Engine.SceneObject?> GetModePrefabByFlag(int flagId)
    {
        if (FlagData.PrefabDB.GetValueOrDefault(flagId) is { Length: > 0 } path)
            return await LoaderManager.InstantiateAsync(path.EndsWith(".prefab", StringComparison.Ordinal) ? path : path + ".prefab");
        MLog.Error?.Log(LogModule.GAS + "GASDataManager: flag " + flagId + " has no template");
        return null;
    }

    protected override async Task OnInit()
    {
        if (await LoaderManager.LoadAssetAsync<SOActorModelDB>("Config/ActorConfig/SO_ActorModelDB.asset") is { } table)
            foreach (var (id, model) in table.actorModels)
                actors.TryAdd(id, model);
    }
}
