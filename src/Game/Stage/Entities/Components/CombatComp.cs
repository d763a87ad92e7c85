using Veyra.Protocol;

namespace Veyra.Stage.Entities;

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

    protected override void OnClear()
    {
        EnemyEntities.Clear();
        ProvokeEntities.Clear();
        InPeace = false;
    }
}
