using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Stores which entities the player may fight, and whether the player has chosen not to fight.</summary>
public sealed class CombatComp : Comp
{
    public HashSet<ulong> EnemyEntities { get; } = [];

    /// <summary>Entities that have attacked the player, who may therefore fight back.</summary>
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
