using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Counts the experience of players, and raises their levels.</summary>
sealed class Levels(GameServer server) : Feature(server)
{
    /// <summary>Diamonds that a player gets for each new level.</summary>
    const int Diamonds = 3;

    readonly Shelf<Progress> shelf = new(server.Database, "levels");

    internal override void Enter(Citizen citizen) => citizen.State.StatisticsInfo = Find(citizen.Role.Id);

    /// <summary>Returns the level and experience to show them to other players; those of a beginner if the record is damaged.</summary>
    internal StatisticsInfo Of(ulong role) => Write(shelf.Peek(role));

    /// <summary>
    /// Adds experience and tells all clients that see the player. Call it inside of Things.Together to store it together with other
    /// changes.
    /// </summary>
    internal void Add(Citizen citizen, int experience)
    {
        if (experience <= 0)
            return;
        var now = Add(citizen.Role.Id, experience, citizen);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// <summary>Adds a payment, in hundredths of a yuan, to the total that the player has earned.</summary>
    internal void CountPay(Citizen citizen, long money)
    {
        var now = Find(citizen.Role.Id);
        now.TreasureEarn += money / 100;
        Store(citizen.Role.Id, now);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// <summary>
    /// Adds experience, and diamonds for each new level. If <paramref name="citizen"/> is null, the caller must tell the client.
    /// </summary>
    internal StatisticsInfo Add(ulong role, int experience, Citizen? citizen)
    {
        var now = Find(role);
        now.RoleExp += (ulong)experience;
        var before = now.RoleLevel;
        // The experience of a role is counted anew from each level on, so the cost of a level is subtracted.
        while (Server.Tables.RoleLv.TryGetValue(now.RoleLevel, out var row) && row.nextNeedExp > 0 && now.RoleExp >= row.nextNeedExp
            && Server.Tables.RoleLv.ContainsKey(now.RoleLevel + 1))
        {
            now.RoleExp -= row.nextNeedExp;
            now.RoleLevel++;
        }
        if (now.RoleLevel == before)
            Keep();
        else if (citizen != null)
            Server.Features.Get<Ledger>().Change(citizen, Reward, Keep);
        else
            Server.Features.Get<Ledger>().Change(role, Reward, Keep);
        return now;

        void Keep() => Store(role, now);

        void Reward(GoodsDraft goods) => goods.Earn(Config.ConfigEnum.MoneyType.Diamond, Diamonds * (now.RoleLevel - before));
    }

    /// <summary>Returns the level and experience in the form that clients read.</summary>
    internal StatisticsInfo Find(ulong role) => Write(shelf.Find(role));

    static StatisticsInfo Write(Progress? progress)
    {
        var (level, experience, earned) = progress ?? new Progress();
        return new StatisticsInfo { RoleLevel = level, RoleExp = experience, TreasureEarn = earned };
    }

    void Store(ulong role, StatisticsInfo now) => shelf.Put(role, new Progress(now.RoleLevel, now.RoleExp, now.TreasureEarn));
}
