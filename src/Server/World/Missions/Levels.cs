using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// How far everybody has come: experience, and the levels that it is worth.
sealed class Levels(GameServer server) : Feature(server)
{
    readonly Shelf<StatisticsInfo> shelf = new(server.Database, "levels");

    internal override void Enter(Citizen citizen) => citizen.State.StatisticsInfo = Find(citizen.Role.Id);

    internal int Of(ulong role) => Find(role).RoleLevel;

    /// All who see him hear of it. Whoever adds it writes together what belongs to it.
    internal void Add(Citizen citizen, int experience)
    {
        if (experience <= 0)
            return;
        var now = Find(citizen.Role.Id);
        now.RoleExp += (ulong)experience;
        // What the next level needs counts from the last one on.
        while (Server.Tables.RoleLv.TryGetValue(now.RoleLevel, out var row) && row.nextNeedExp > 0 && now.RoleExp >= row.nextNeedExp
            && Server.Tables.RoleLv.ContainsKey(now.RoleLevel + 1))
        {
            now.RoleExp -= row.nextNeedExp;
            now.RoleLevel++;
        }
        shelf.Put(citizen.Role.Id, now);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    internal StatisticsInfo Find(ulong role) => shelf.Find(role) ?? new StatisticsInfo { RoleLevel = 1 };
}
