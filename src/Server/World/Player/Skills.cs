using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using static Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Server.World;

/// <summary>
/// Improves the skills of players who run, drive and hit. The table GrowthAttribute tells how much each step of a skill takes: seconds of
/// running or driving, which clients report, or hits, which the server counts.
/// </summary>
sealed class Skills : Feature
{
    /// <summary>Number of steps in which clients show and announce a skill.</summary>
    const int Steps = 5;

    /// <summary>Skill of a beginner. It is above 0, because clients announce the first rise above 0 as an improvement.</summary>
    const double Least = 1;

    /// <summary>Seconds of running or driving that a client may report at once, after its messages were delayed.</summary>
    const double Latest = 30;

    readonly Shelf<SkillPoints> shelf;

    /// <summary>Limits the reported seconds of each role to those that have passed.</summary>
    readonly Budgets<ulong> seconds;

    public Skills(GameServer server) : base(server)
    {
        shelf = new(server.Database, "skills");
        seconds = new(server.Clock, perSecond: 1, Latest);
        Answer(SceneCmd.UploadAttributeAction, TakeTime);
    }

    internal override void Enter(Citizen citizen) => Write(shelf.Find(citizen.Role.Id), citizen.Vitals.Info.AttributeList);

    internal override void Leave(Citizen citizen) => Keep(citizen);

    /// <summary>Adds the skills of a role to a page that other players see; those of a beginner if the record is damaged.</summary>
    internal void Describe(ulong role, UserRes page) => Write(shelf.Peek(role), page.GrowthAttributeList);

    /// <summary>Counts a shot that has hit somebody. Each pellet of a shotgun counts as a part of a hit.</summary>
    internal void CountHit(Citizen citizen)
    {
        if (Weapons.InHand(citizen) is { } weapon)
            Practise(citizen, GAS_ATTRIBUTE_UNIT_GROWTH_SHOOT, 1.0 / Server.Features.Get<Weapons>().PelletsOf(weapon));
    }

    void TakeTime(Citizen citizen, UploadAttributeActionReq request)
    {
        if (request is not { AttributeKey: GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA or GAS_ATTRIBUTE_UNIT_GROWTH_DRIVE, DurationTime: > 0 })
            return;
        if (seconds.Spend(citizen.Role.Id, request.DurationTime))
            Practise(citizen, request.AttributeKey, request.DurationTime);
        else
            citizen.NoteCheating("reports more seconds of running and driving than have passed");
    }

    /// <summary>Improves a skill. It is stored from time to time, and when the player leaves.</summary>
    void Practise(Citizen citizen, int skill, double amount)
    {
        if (!Server.Tables.GrowthAttribute.TryGetValue(skill, out var row)
            || citizen.Vitals.Info.AttributeList.Find(attribute => attribute.Key == skill) is not { } value)
            return;
        var (before, step) = (value.CurrentValue, row.max / Steps);
        if (before >= row.max)
            return;
        value.BaseValue = value.CurrentValue = Math.Min(before + amount * step / row.paramList[(int)(before / step)], row.max);
        citizen.TellSelf(update => update.GasInfo = citizen.Vitals.Info);
        if ((int)(before * 100 / row.max) != (int)(value.CurrentValue * 100 / row.max))
            Keep(citizen);
    }

    void Keep(Citizen citizen) => shelf.Put(citizen.Role.Id, new SkillPoints(citizen.Vitals.Info.AttributeList
        .Where(attribute => Server.Tables.GrowthAttribute.ContainsKey(attribute.Key))
        .ToDictionary(static attribute => attribute.Key, static attribute => attribute.CurrentValue)));

    void Write(SkillPoints? saved, PBList<AttributeProto> list)
    {
        foreach (var skill in Server.Tables.GrowthAttribute.Keys)
            list.Add(Vitals.Attribute(skill, saved?.Values.GetValueOrDefault(skill, Least) ?? Least));
    }
}
