using Veyra.Framework.Lib;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.UserSettings;
using Veyra.NetModule;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Whom the player may fight, and whether he wants peace.
public sealed class CombatComp : Comp
{
    public HashSet<ulong> EnemyEntities { get; } = [];

    /// He may hit back at these.
    public HashSet<ulong> ProvokeEntities { get; } = [];

    public bool InPeace { get; private set; }

    public void TogglePeaceSetting(bool enable) => InPeace = enable;

    public void UpdateRelationInfoFromNetData(HostileRelationInfo netData)
    {
        EnemyEntities.Clear();
        EnemyEntities.UnionWith(netData.EnemyList);
        ProvokeEntities.Clear();
        ProvokeEntities.UnionWith(netData.FightbackTargetList);
    }

    /// As he wanted it when he last played.
    protected override void OnAdd(ICompOwner owner) =>
        InPeace = UserSettingManager.IsInstanced && UserSettingManager.GameControl.GetPacifistMode() == UserSettingBool.Enable;

    protected override void OnClear()
    {
        EnemyEntities.Clear();
        ProvokeEntities.Clear();
        InPeace = false;
    }
}
