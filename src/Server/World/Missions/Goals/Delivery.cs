using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// A tour to random places, one after the other. The time for each depends on its distance, and what is left of it increases the pay. In a
/// match each team has its own tour, the richest team leads, and a late delivery earns nothing but doesn't end the tour.
/// </summary>
sealed class Delivery : Goal
{
    /// <summary>Number of ratings for the speed of a delivery: clients are sent 1 for the fastest to 3 for the slowest.</summary>
    const int Ratings = 3;

    /// <summary>Type of the message about several deliveries in a row.</summary>
    const int InARow = 4;

    /// <summary>
    /// Fraction of the usual time limit that every place gets, however near it is: turning round and driving off always takes a while.
    /// </summary>
    const float Departure = 0.4f;

    readonly DeliverGoods goods;
    readonly RunStage stage;
    readonly Dictionary<int, Tour> tours = [];

    /// <summary>Average distance between two places along the streets, in metres.</summary>
    readonly float usualWay;

    internal Delivery(DeliverGoods goods, RunStage stage)
    {
        (this.goods, this.stage) = (goods, stage);
        var places = goods.AreaConfigs.SelectMany(group => stage.Run.AreasOf(group.AreaGroupGUID))
            .Select(area => stage.Run.MarkOf(area).Place).ToArray();
        usualWay = places.SelectMany(from => places.Where(to => to != from).Select(to => WayTo(to, from))).DefaultIfEmpty(1).Average();
        foreach (var team in stage.Players.GroupBy(static player => player.Team))
        {
            var doors = goods.AreaConfigs.SelectMany(group => stage.Run.AreasOf(group.AreaGroupGUID)
                .OrderBy(_ => stage.Run.Server.Universe.Random.Next()).Take(group.RandomCount).Select(area => (area, group)));
            var tour = tours[team.Key] = new Tour([.. goods.TotalCount > 0 ? doors.Take(goods.TotalCount) : doors]);
            SendOn(tour, team.FirstOrDefault(static player => player.IsHere)?.Place ?? places[0]);
        }
    }

    bool IsMatch => stage.Run.Mission.main.missionProperties.dungeonId != 0;

    internal override int Most => tours.Values.Max(static tour => tour.Areas.Length);

    internal override bool OutlastsDeath => true;

    internal override int Count => tours.Values.Max(static tour => tour.Next);

    internal override bool Holds => tours.Values.All(static tour => tour.IsDone) && !IsLost;

    internal override bool IsLost => IsMatch
        ? tours.Values.All(static tour => tour is { IsDone: true, Delivered: 0 })
        : Left == 0 && !tours.Values.All(static tour => tour.IsDone) && stage.Players.Any(static player => player.IsHere);

    internal override long? Left => tours.Values.Select(LeftOf).Max();

    internal override IEnumerable<Mark> Marks => tours.Values.SelectMany(MarksOf);

    internal override int CountOf(RunPlayer player) => tours[player.Team].Next;

    internal override long? LeftOf(RunPlayer player) => LeftOf(tours[player.Team]);

    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => MarksOf(tours[player.Team]);

    internal override string? HintFor(RunPlayer player) =>
        !IsMatch ? null : tours[player.Team] is { IsDone: true } ? "#Race_Arrived"
            : tours[player.Team] is { InARow: 0, Next: > 0 } ? "#Delivery_Cold" : null;

    internal override void Look()
    {
        // The others don't wait for a team whose players have all given up.
        foreach (var team in tours.Keys)
            if (!stage.Players.Any(player => player.Team == team))
                tours.Remove(team);
        foreach (var (team, tour) in tours)
        {
            if (!IsMatch)
                LookForPlayers(team, tour);
            if (tour.IsDone)
                continue;
            if (LeftOf(tour) == 0)
            {
                if (IsMatch)
                    Miss(team, tour);
            }
            else if (stage.Run.Time - tour.Start >= tour.Shortest
                && stage.Players.Any(player => player.Team == team && player.IsHere
                    && stage.Run.IsIn(tour.Areas[tour.Next].Name, player.Place)))
                Deliver(team, tour);
        }
        if (!IsMatch)
            return;
        var rank = 0;
        foreach (var team in stage.Players.GroupBy(static player => player.Team)
            .OrderByDescending(static team => team.Max(static player => player.Money)))
        {
            rank++;
            foreach (var player in team)
                (player.Rank, player.Score) = (rank, player.Money / 100);
        }
    }

    /// <summary>
    /// Lets the way to the next place begin anew at the hospital if the clock went on while nobody could deliver. It does so while some
    /// players are dead and the others offline, and stands still only while all are offline.
    /// </summary>
    void LookForPlayers(int team, Tour tour)
    {
        if (stage.Players.FirstOrDefault(player => player.Team == team && player.IsHere) is not { } courier)
            tour.IsInterrupted |= stage.Players.Any(player => player.Team == team && player.Citizen != null);
        else if (tour.IsInterrupted)
        {
            tour.IsInterrupted = false;
            SendOn(tour, courier.Place);
        }
    }

    /// <summary>Goes on to the next place after a delivery in a match was too late.</summary>
    void Miss(int team, Tour tour)
    {
        Say(team, tour.Areas[tour.Next].Group.FailMessage, goods.FailMessage);
        tour.Next++;
        tour.InARow = 0;
        SendOn(tour, stage.Players.FirstOrDefault(player => player.Team == team && player.IsHere)?.Place
            ?? stage.Run.MarkOf(tour.Areas[tour.Next - 1].Name).Place);
        TellHint(team);
    }

    void TellHint(int team)
    {
        foreach (var player in stage.Players.Where(player => player.Team == team))
            stage.Run.Tell(player);
    }

    void Deliver(int team, Tour tour)
    {
        var (left, limit) = (LeftOf(tour) ?? 0, tour.Limit);
        var extra = limit > 0 ? (int)(goods.ExtraRewardNumber * left / limit) : 0;
        var (area, group) = tour.Areas[tour.Next];
        tour.Next++;
        tour.Delivered++;
        tour.InARow++;
        tour.Extra += extra;
        SendOn(tour, stage.Run.MarkOf(area).Place);
        // Some tours end with a bonus, which is one of several amounts.
        var bonus = tour.IsDone && goods.BonusRewardRandomNumber != "" ? BonusOf(goods.BonusRewardRandomNumber) : 0;
        var pay = goods.RewardNumber + extra + bonus;
        tour.Earned += pay;
        if (IsMatch && (tour.IsDone || tour.InARow == 1))
            TellHint(team);
        foreach (var player in stage.Players.Where(player => player.Team == team))
        {
            player.Money += pay;
            player.Delivered = tour.Delivered;
            if (limit > 0)
                player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = Ratings - (int)(Math.Min(left, limit - 1) * Ratings / limit) });
            player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = InARow, ParamList = { tour.InARow, pay } });
        }
        Say(team, group.SuccessMessage, goods.SuccessMessage);
        Show(team, tour.IsDone && goods.AllEnterAreaCutSceneID != 0 ? goods.AllEnterAreaCutSceneID : goods.EnterAreaCutSceneID);
        if (tour.IsDone && goods.DeliverTitle != "")
            Settle(team, tour, bonus);
    }

    int BonusOf(string amounts)
    {
        var choice = amounts.Split('|');
        return int.TryParse(choice[stage.Run.Server.Universe.Random.Next(choice.Length)], out var amount) ? amount : 0;
    }

    /// <summary>Shows a team the message of the group of places, or else the general one.</summary>
    void Say(int team, string ofGroup, string general)
    {
        if ((ofGroup != "" ? ofGroup : general) is { Length: > 0 } text)
            foreach (var player in stage.Players.Where(player => player.Team == team))
                stage.Run.Tell(player, notice => notice.SubInfo = new() { Text = text });
    }

    /// <summary>Shows a team a film, while the clock of the next place is already running.</summary>
    void Show(int team, int film)
    {
        if (film != 0)
            foreach (var player in stage.Players.Where(player => player.Team == team))
                stage.Run.Tell(player, notice => notice.CutsceneInfo = new() { CfgId = film });
    }

    /// <summary>Sends a team the summary of its tour, in the words of the mission's author.</summary>
    void Settle(int team, Tour tour, int bonus)
    {
        foreach (var player in stage.Players.Where(player => player.Team == team))
            player.Push(SceneCmd.DeliverGoodsSettleNtf, new DeliverGoodsSettleNtf
            {
                DeliverTitle = goods.DeliverTitle, DeliverText = goods.ProgressName, DeliverCount = tour.Delivered,
                DeliverTotal = tour.Areas.Length, ExtraRewardText = goods.ExtraRewardName, ExtraReward = tour.Extra,
                BonusRewardText = goods.BonusRewardName, BonusReward = bonus, TotalText = goods.TotalRewardName, TotalReward = tour.Earned,
            });
    }

    /// <summary>Starts the clock for the next place.</summary>
    void SendOn(Tour tour, Vector3 from)
    {
        tour.Start = stage.Run.Time;
        if (tour.IsDone)
        {
            (tour.Shortest, tour.Limit) = (0, 0);
            return;
        }
        var next = stage.Run.MarkOf(tour.Areas[tour.Next].Name).Place;
        tour.Shortest = Vector3.Distance(next, from) / VehicleLimits.Of(default).Cruise;
        tour.Limit = (long)(goods.TimeLimit * float.Lerp(WayTo(next, from) / usualWay, 1, Departure));
    }

    /// <summary>Returns the distance along the streets, which run parallel to both axes.</summary>
    static float WayTo(Vector3 place, Vector3 from) => MathF.Abs(place.X - from.X) + MathF.Abs(place.Z - from.Z);

    long? LeftOf(Tour tour) => goods.TimeLimit > 0 ? Math.Max(0, tour.Limit - (long)((stage.Run.Time - tour.Start) * 1000)) : null;

    IEnumerable<Mark> MarksOf(Tour tour) => tour.IsDone ? [] : [stage.Run.MarkOf(tour.Areas[tour.Next].Name)];

    sealed class Tour((string Name, DeliverGoodsAreaConfig Group)[] areas)
    {
        internal (string Name, DeliverGoodsAreaConfig Group)[] Areas => areas;

        internal int Next { get; set; }

        /// <summary>Number of deliveries in time.</summary>
        internal int Delivered { get; set; }

        /// <summary>Money that each player of the team has earned on the tour, and the part of it that was paid for speed.</summary>
        internal int Earned { get; set; }

        internal int Extra { get; set; }

        /// <summary>Number of deliveries in time since the last late one.</summary>
        internal int InARow { get; set; }

        /// <summary>Time of the mission, in seconds, at which the way to the next place began.</summary>
        internal double Start { get; set; }

        /// <summary>Seconds below which nobody can reach the next place.</summary>
        internal double Shortest { get; set; }

        /// <summary>Milliseconds that the team has for the next place.</summary>
        internal long Limit { get; set; }

        /// <summary>True if the clock went on while none of the team's players was alive and connected.</summary>
        internal bool IsInterrupted { get; set; }

        internal bool IsDone => Next == areas.Length;
    }
}
