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
        var before = Find(citizen.Role.Id).RoleLevel;
        var now = Add(citizen.Role.Id, experience, citizen.Belongings);
        if (now.RoleLevel > before)
            citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { WalletInfo = citizen.Belongings.WalletInfo });
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// <summary>Adds to what the player has earned so far, from hundredths.</summary>
    internal void CountPay(Citizen citizen, long money)
    {
        var now = Find(citizen.Role.Id);
        now.TreasureEarn += money / 100;
        Keep(citizen.Role.Id, now);
        citizen.Tell(update => update.StatisticsInfo = now);
    }

    /// To who may be away, but owns this.
    internal StatisticsInfo Add(ulong role, int experience, UserDataProto own)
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
        Keep(role, now);
        if (now.RoleLevel > before)
        {
            Belongings.PurseOf(own, Config.ConfigEnum.MoneyType.Diamond).Quantity += Diamonds * (now.RoleLevel - before);
            Server.Features.Get<Belongings>().Save(role, own);
        }
        return now;
    }

    /// <summary>Returns it as players are told of it.</summary>
    internal StatisticsInfo Find(ulong role)
    {
        var (level, experience, earned) = shelf.Find(role) ?? new Progress();
        return new StatisticsInfo { RoleLevel = level, RoleExp = experience, TreasureEarn = earned };
    }

    void Keep(ulong role, StatisticsInfo now) => shelf.Put(role, new Progress(now.RoleLevel, now.RoleExp, now.TreasureEarn));
}
