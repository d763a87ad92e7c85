using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The settings of the player's states. What the file lacks has the values that the program gives it.
public sealed class StateConfigManager : BaseManager<StateConfigManager>
{
    const string Path = "Config/StateConfig/PlayerFsmCompConfig_hunter_thriplejump.asset";

    static FsmCompConfig _config = new();

    public static T Get<T>(string state) where T : FsmStateConfig, new()
    {
        if (_config.states.GetValueOrDefault(state) is T known)
            return known;
        MLog.Warning?.Log(LogModule.Player + "StateConfigManager: " + Path + " has no " + state + ", the standard values hold");
        var made = new T();
        _config.states[state] = made;
        return made;
    }

    protected override async Task OnInit() => _config = await LoaderManager.LoadAssetAsync<FsmCompConfig>(Path) ?? _config;
}
