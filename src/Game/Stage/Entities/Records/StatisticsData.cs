/*
 * Tracks a player's progress and reports changes of level and experience. InitData sets the
 * starting values silently, with the "last" values equal to the current ones. UpdateData then
 * shifts the current values to the "last" ones before it stores the new ones. A null message
 * leaves everything as it is in both methods.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The player's level, experience and wealth. The "last" values are those before the latest message.</summary>
public sealed class StatisticsData : IData
{
    public int RoleLevel { get; private set; }

    public int RoleLastLevel { get; private set; }

    public ulong RoleExp { get; private set; }

    public ulong RoleLastExp { get; private set; }

    public long Worth { get; private set; }

    public long TreasureEarn { get; private set; }

    public void InitData(StatisticsInfo? message, ulong entityId)
    {
        if (message == null)
            return;
        RoleLevel = RoleLastLevel = message.RoleLevel;
        RoleExp = RoleLastExp = message.RoleExp;
        Worth = message.Worth;
        TreasureEarn = message.TreasureEarn;
    }

    public void UpdateData(StatisticsInfo? message, ulong entityId)
    {
        if (message == null)
            return;
        RoleLastLevel = RoleLevel;
        RoleLevel = message.RoleLevel;
        var isNewLevel = RoleLevel != RoleLastLevel;
        if (isNewLevel)
        {
            MLog.Debug?.Log(LogModule.Player + "等级变化 " + RoleLastLevel + " -> " + RoleLevel);
            // Raised before the experience is stored, so RoleExp still has its earlier value at
            // this point.
            Notify(DataSignalType.RoleLevelUpdate, RoleLastLevel, RoleLevel);
        }
        RoleLastExp = RoleExp;
        RoleExp = message.RoleExp;
        // A new level counts as a change of experience even if the number is the same. Going from
        // level 3 with 50 to level 4 with 50 still sends the signal.
        if (isNewLevel || RoleExp != RoleLastExp)
        {
            MLog.Debug?.Log(LogModule.Player + "经验变化 " + RoleLastExp + " -> " + RoleExp);
            Notify(DataSignalType.RoleExpUpdate, RoleLastExp, RoleExp);
            // Other players also have statistics, but the global event is only for the local one.
            // Without a body the comparison is false and nothing is sent.
            if (LocalPlayer.Body?.NetId == entityId)
                EventManager.SendEvent(EntityEvents.RoleExpUpdate, RoleLastLevel, RoleLevel, RoleLastExp, RoleExp);
        }
        Worth = message.Worth;
        TreasureEarn = message.TreasureEarn;
    }

    protected override void OnDispose()
    {
        RoleLevel = RoleLastLevel = 0;
        RoleExp = RoleLastExp = 0;
        Worth = TreasureEarn = 0;
    }
}
