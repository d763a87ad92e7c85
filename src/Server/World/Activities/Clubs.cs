using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// A night at the club: who dances on its stages, what guests tip, and whom they have dance for them alone in the back room.
sealed class Clubs : Feature
{
    /// Milliseconds for which each dancer has the stage, four pieces of music; at their end she bows and rests.
    const double Turn = 4 * ClubRules.Piece;
    const long Rest = 8000;

    /// Metres from the stage to its guests, and to where the back room ends; seconds that a guest has it at most.
    const float AtStage = 8, InClub = 14;
    const double Longest = 900;

    /// Seconds by which an answer may be early or late on its way.
    const double Slack = 1;

    const int FramesBetweenLooks = 30;

    readonly Dictionary<Thing, Show> shows = [];
    int frame;

    public Clubs(GameServer server) : base(server)
    {
        Answer(SceneCmd.HighHeelTiping, Tip);
        Answer(SceneCmd.HighHeelTipingEnterVipRoom, Book);
        Answer(SceneCmd.HighHeelTipingLeaveVipRoom, (Citizen citizen, HighHeelTipingLeaveVipRoomReq _) =>
        {
            End(citizen);
            return new NullRes();
        });
        Answer(SceneCmd.AddContactFavorability, Please);
    }

    /// The city's things are there only after all features.
    List<Thing> Stages => field ??= Server.Features.Get<Things>().AllOf(Universe.City, "Dancer");

    /// Those who work today.
    List<Dancer> Working => [.. Server.Tables.Dancer.Values.Where(dancer => ClubRules.Works(dancer, Today))
        .OrderBy(static dancer => dancer.id)];

    Ledger Ledger => Server.Features.Get<Ledger>();

    DayOfWeek Today => DateTimeOffset.FromUnixTimeMilliseconds(Universe.Stamp).DayOfWeek;

    internal override void Leave(Citizen citizen) => End(citizen);

    internal override void Tick()
    {
        if (frame++ % FramesBetweenLooks != 0)
            return;
        foreach (var (stage, show) in shows.ToArray())
            if (Universe.Now - show.Since > Longest || show.Guest.Vitals.IsDead || !IsNear(show.Guest, stage, InClub))
                shows.Remove(stage);
        if (Stages.Count == 0 || Working is not { Count: > 0 } working)
            return;
        var turn = (long)(Universe.Stamp / Turn);
        var isResting = Universe.Stamp >= (long)((turn + 1) * Turn) - Rest;
        for (var i = 0; i < Stages.Count; i++)
        {
            var dancer = working[(int)((turn + i) % working.Count)].id;
            var dance = isResting ? ClubRules.Resting : ClubRules.Dancing;
            if (Stages[i].State.TimelineControllerInfo is not { } now || now.DancerId != dancer || now.TimelineId != dance)
                Stages[i].Perform(new DancerTimelineProto
                    { DancerId = dancer, TimelineId = dance, StatTime = (ulong)(isResting ? (turn + 1) * Turn - Rest : turn * Turn) });
        }
    }

    HighHeelTipingRsp Tip(Citizen citizen, HighHeelTipingReq request)
    {
        if (!Server.Tables.Dancer.TryGetValue((int)request.DancerId, out var dancer) || request.CostIdx >= dancer.tippingCost.Count)
            throw new RefusedException("Nobody takes such a tip.", Refusal.NotOffered);
        if (!Stages.Exists(stage => stage.State.TimelineControllerInfo is { TimelineId: ClubRules.Dancing } dance
            && dance.DancerId == dancer.id && IsNear(citizen, stage, AtStage)))
            throw new RefusedException("She doesn't dance before him.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        Ledger.Change(citizen, goods => goods.Pay(Server.Tables.Cost[dancer.tippingCost[(int)request.CostIdx]]),
            keep: () => Like(citizen, dancer, dancer.tippingFavor.ElementAtOrDefault((int)request.CostIdx)));
        return new HighHeelTipingRsp { DancerId = request.DancerId, CostIdx = request.CostIdx, Succ = true };
    }

    NullRes Book(Citizen citizen, HighHeelTipingEnterVipRoomReq request)
    {
        if (!Server.Tables.Dancer.TryGetValue((int)request.DancerId, out var dancer) || !ClubRules.Works(dancer, Today)
            || FavorOf(citizen, dancer.id) < dancer.favorThreshold)
            throw new RefusedException("She doesn't dance for him today.", Refusal.NotOffered);
        if (citizen.Vitals.IsDead || Stages.Find(stage => IsNear(citizen, stage, InClub)) is not { } club)
            throw new RefusedException("He is in no club.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        if (shows.ContainsKey(club))
            throw new RefusedException("Somebody is in the back room.", Refusal.InUse);
        Ledger.Change(citizen, goods => goods.Pay(Server.Tables.Cost[dancer.vipPrice]));
        shows[club] = new Show(citizen, dancer, Universe.Now);
        return new NullRes();
    }

    /// He has answered a prompt of his show. What it brings, the table says; the same one counts again only in another dance.
    NullRes Please(Citizen citizen, AddContactFavorabilityReq request)
    {
        if (shows.Values.FirstOrDefault(show => show.Guest == citizen) is not { } show || show.Dancer.id != request.ContactId)
            throw new RefusedException("Nobody dances for him.", Refusal.NotOffered);
        var passed = Universe.Now - show.Since;
        var due = Server.Tables.DanceQTE.Values.Where(prompt => prompt.addFavor == request.Favorability && passed + Slack >= prompt.qteShowTime / 1000d
            && (!show.Answered.TryGetValue(prompt.id, out var before)
                || passed - before > ClubRules.Piece / 1000 - prompt.qtePersistentTime / 1000d - Slack))
            .OrderBy(static prompt => prompt.qteShowTime).FirstOrDefault() ?? throw new RefusedException("Nothing is asked of him.", Refusal.NotOffered);
        show.Answered[due.id] = passed;
        Like(citizen, show.Dancer, due.addFavor);
        return new NullRes();
    }

    void End(Citizen citizen)
    {
        foreach (var (stage, show) in shows.ToArray())
            if (show.Guest == citizen)
                shows.Remove(stage);
    }

    static int FavorOf(Citizen citizen, int dancer) =>
        citizen.Affairs.ContactInfo?.ContactRelationInfo.Find(one => one.ContactId == dancer)?.Favorability ?? 0;

    void Like(Citizen citizen, Dancer dancer, int favor)
    {
        var known = citizen.Affairs.ContactInfo ??= new ContactProto();
        if (known.ContactRelationInfo.Find(one => one.ContactId == dancer.id) is not { } relation)
            known.ContactRelationInfo.Add(relation = new ContactRelationProto { ContactId = dancer.id });
        relation.Favorability = Math.Min(relation.Favorability + favor, dancer.favorMax);
        Server.Features.Get<Affairs>().Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { ContactInfo = known });
    }

    static bool IsNear(Citizen citizen, Thing stage, float metres) =>
        citizen.Scene == stage.Scene && Vector3.Distance(citizen.Role.Place, stage.Place) <= metres;

    /// In the back room, since then.
    sealed record Show(Citizen Guest, Dancer Dancer, double Since)
    {
        /// Prompts, and at which second.
        internal Dictionary<int, double> Answered { get; } = [];
    }
}
