using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Runs the clubs: the dancers on their stages, tips from guests, and private shows in the back room.</summary>
sealed class Clubs : Feature
{
    /// <summary>Milliseconds for which each dancer is on the stage: four pieces of music.</summary>
    const double Turn = 4 * ClubRules.Piece;

    /// <summary>Milliseconds at the end of each dancer's turn for which the dancer bows and rests.</summary>
    const long Rest = 8000;

    /// <summary>Maximum distance in metres from the stage for its guests.</summary>
    const float AtStage = 8;

    /// <summary>Maximum distance in metres from the stage to the end of the back room.</summary>
    const float InClub = 14;

    /// <summary>Maximum seconds of a private show.</summary>
    const double Longest = 900;

    /// <summary>Tolerance in seconds for the time at which a guest answers a prompt.</summary>
    const double Slack = 1;

    /// <summary>Frames between two updates of the stages.</summary>
    const int FramesBetweenLooks = 30;

    /// <summary>Private shows, by the stage of their club.</summary>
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

    /// <summary>
    /// The stages of all clubs. They are looked up at the first use, since the city has its things only after all features have been
    /// created.
    /// </summary>
    List<Thing> Stages => field ??= Server.Features.Get<Things>().AllOf(Universe.City, "Dancer");

    /// <summary>Dancers who work today.</summary>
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
            throw new RefusedException("The dancer doesn't take this tip.", Refusal.NotOffered);
        if (!Stages.Exists(stage => stage.State.TimelineControllerInfo is { TimelineId: ClubRules.Dancing } dance
            && dance.DancerId == dancer.id && IsNear(citizen, stage, AtStage)))
            throw new RefusedException("The dancer isn't dancing near the player.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        Ledger.Change(citizen, goods => goods.Pay(Server.Tables.Cost[dancer.tippingCost[(int)request.CostIdx]]),
            keep: () => Like(citizen, dancer, dancer.tippingFavor.ElementAtOrDefault((int)request.CostIdx)));
        return new HighHeelTipingRsp { DancerId = request.DancerId, CostIdx = request.CostIdx, Succ = true };
    }

    NullRes Book(Citizen citizen, HighHeelTipingEnterVipRoomReq request)
    {
        if (!Server.Tables.Dancer.TryGetValue((int)request.DancerId, out var dancer) || !ClubRules.Works(dancer, Today)
            || FavorOf(citizen, dancer.id) < dancer.favorThreshold)
            throw new RefusedException("The dancer doesn't dance for this player today.", Refusal.NotOffered);
        if (citizen.Vitals.IsDead || Stages.Find(stage => IsNear(citizen, stage, InClub)) is not { } club)
            throw new RefusedException("The player isn't in a club.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        if (shows.ContainsKey(club))
            throw new RefusedException("The back room is in use.", Refusal.InUse);
        Ledger.Change(citizen, goods => goods.Pay(Server.Tables.Cost[dancer.vipPrice]));
        shows[club] = new Show(citizen, dancer, Universe.Now);
        return new NullRes();
    }

    /// <summary>
    /// Counts a prompt that the guest has answered during a private show. The same prompt counts again only in another dance.
    /// </summary>
    NullRes Please(Citizen citizen, AddContactFavorabilityReq request)
    {
        if (shows.Values.FirstOrDefault(show => show.Guest == citizen) is not { } show || show.Dancer.id != request.ContactId)
            throw new RefusedException("This dancer isn't dancing for the player.", Refusal.NotOffered);
        var passed = Universe.Now - show.Since;
        var due = Server.Tables.DanceQTE.Values.Where(prompt => prompt.addFavor == request.Favorability
            && passed + Slack >= prompt.qteShowTime / 1000d
            && (!show.Answered.TryGetValue(prompt.id, out var before)
                || passed - before > ClubRules.Piece / 1000 - prompt.qtePersistentTime / 1000d - Slack))
            .OrderBy(static prompt => prompt.qteShowTime).FirstOrDefault()
                ?? throw new RefusedException("The player has no prompt to answer now.", Refusal.NotOffered);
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

    void Like(Citizen citizen, Dancer dancer, int favor) => Server.Features.Get<Affairs>().ChangeContacts(citizen, known =>
    {
        if (known.ContactRelationInfo.Find(one => one.ContactId == dancer.id) is not { } relation)
            known.ContactRelationInfo.Add(relation = new ContactRelationProto { ContactId = dancer.id });
        relation.Favorability = Math.Min(relation.Favorability + favor, dancer.favorMax);
    });

    static bool IsNear(Citizen citizen, Thing stage, float metres) =>
        citizen.Scene == stage.Scene && Vector3.Distance(citizen.Role.Place, stage.Place) <= metres;

    /// <summary>A private show. <c>Since</c> is the time at which it began, in seconds on the server's clock.</summary>
    sealed record Show(Citizen Guest, Dancer Dancer, double Since)
    {
        /// <summary>Answered prompts, with the second of the show at which each was last answered.</summary>
        internal Dictionary<int, double> Answered { get; } = [];
    }
}
