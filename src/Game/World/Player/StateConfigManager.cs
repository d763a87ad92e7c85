namespace Veyra.World.Player;

/// <summary>Loads the settings of the player's states. Missing ones get their default values.</summary>
public sealed class StateConfigManager : BaseManager<StateConfigManager>
{
    const string Path = "Config/StateConfig/PlayerFsmCompConfig_hunter_thriplejump.asset";

    /// <summary>The only role that has settings.</summary>
    const int Role = 1;

    static readonly Dictionary<int, FsmCompConfig> allFsmCompConfigs = [];

    /// <summary>Returns the settings of a role; null if it has none.</summary>
    public static FsmCompConfig? GetStateConfig(int roleId) => allFsmCompConfigs.GetValueOrDefault(roleId);

    public static T Get<T>(string state) where T : FsmStateConfig, new()
    {
        if (GetStateConfig(Role) is not { } config)
            allFsmCompConfigs[Role] = config = new FsmCompConfig();
        if (config.states.GetValueOrDefault(state) is T known)
            return known;
        MLog.Warning?.Log(LogModule.Player + "StateConfigManager: " + Path + " has no " + state + ", using the default values");
        var made = new T();
        config.states[state] = made;
        return made;
    }

    protected override async Task OnInit()
    {
        if (await LoaderManager.LoadAssetAsync<FsmCompConfig>(Path) is { } config)
            allFsmCompConfigs[Role] = config;
    }
}
