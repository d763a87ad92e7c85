using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// How far everybody has come: experience, and the levels that it is worth.
sealed class Levels(GameServer server) : Feature(server)
{
    /// That each new level brings.
    const int Diamonds = 3;

    readonly Shelf<Progress> shelf = new(server.Database, "levels");

    internal override void Enter(Citizen citizen) => citizen.State.StatisticsInfo = Find(citizen.Role.Id);

    internal int Of(ulong role) => Find(role).RoleLevel;

    /// All who see him hear of it. Whoever adds it writes together what belongs to it.
    internal void Add(Citizen citizen, int experience)
    {
        if (experience <= 0)
            return;
        var now = Add(citizen.Role.Id, experience, citizen);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// <summary>Adds to what the player has earned so far, from hundredths.</summary>
    internal void CountPay(Citizen citizen, long money)
    {
        var now = Find(citizen.Role.Id);
        now.TreasureEarn += money / 100;
        Store(citizen.Role.Id, now);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// <summary>Adds experience, and diamonds for each new level. Without a citizen, the caller tells the player of them.</summary>
    internal StatisticsInfo Add(ulong role, int experience, Citizen? citizen)
    {
        var now = Find(role);
        now.RoleExp += (ulong)experience;
        var before = now.RoleLevel;
        // What the next level needs counts from the last one on.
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

    /// <summary>Returns it as players are told of it.</summary>
    internal StatisticsInfo Find(ulong role)
    {
        var (level, experience, earned) = shelf.Find(role) ?? new Progress();
        return new StatisticsInfo { RoleLevel = level, RoleExp = experience, TreasureEarn = earned };
    }

    void Store(ulong role, StatisticsInfo now) => shelf.Put(role, new Progress(now.RoleLevel, now.RoleExp, now.TreasureEarn));
}
