/*
 * Keeps one record per role on a shelf: Enter shows it to an arriving player, and Gain adds
 * experience, stores the result and tells the player if online.
 */
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// How far each role has come: experience, and the level that follows from it.
sealed class Growth(GameServer server) : Feature(server)
{
    readonly Shelf<StatisticsInfo> shelf = new(server.Database, "growth");

    internal override void Enter(Citizen citizen) => citizen.State.StatisticsInfo = Of(citizen.Role.Id);

    /// <summary>
    /// A role without a record, or with level 0, starts at level 1. Nothing is stored until Gain
    /// runs.
    /// </summary>
    internal StatisticsInfo Of(ulong role) => shelf.Find(role) is { RoleLevel: > 0 } known ? known : new StatisticsInfo { RoleLevel = 1 };

    /// Whoever plays now sees it at once.
    internal void Gain(ulong account, ulong role, ulong experience)
    {
        var grown = Of(role);
        grown.RoleExp += experience;
        // One gain can span several levels: with needs of 100 and 200, 250 points at level 1 give
        // level 2 with 150 left. At the last row, experience just piles up.
        while (Server.Tables.RoleLv.TryGetValue(grown.RoleLevel, out var level) && level.nextNeedExp > 0 && grown.RoleExp >= level.nextNeedExp
            && Server.Tables.RoleLv.ContainsKey(grown.RoleLevel + 1))
        {
            grown.RoleExp -= level.nextNeedExp;
            grown.RoleLevel++;
        }
        shelf.Put(role, grown);
        // The account may be playing another role.
        if (Server.Online.GetValueOrDefault(account)?.Citizen is { } citizen && citizen.Role.Id == role)
            citizen.Tell(update => update.StatisticsInfo = grown);
    }
}
