using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// One place after the other, drawn by chance, each with its own time: the farther, the more. What is left of it earns more, too. Teams have
/// their own tours, and who has earned more is ahead.
sealed class Delivery : Goal
{
    /// Of the news that rate a delivery: from 1 for the fastest to 3, and how many there were in a row.
    const int Ratings = 3, InARow = 4;

    /// Of the usual time, what each place has however near it is: he has to turn round and to drive off.
    const float Departure = 0.4f;

    readonly DeliverGoods goods;
    readonly RunStage stage;
    readonly Dictionary<int, Tour> tours = [];

    /// Metres by street from one place to another, on the average.
    readonly float usualWay;

    internal Delivery(DeliverGoods goods, RunStage stage)
    {
        (this.goods, this.stage) = (goods, stage);
        var places = goods.AreaConfigs.SelectMany(group => stage.Run.AreasOf(group.AreaGroupGUID)).Select(area => stage.Run.MarkOf(area).Place).ToArray();
        usualWay = places.SelectMany(from => places.Where(to => to != from).Select(to => WayTo(to, from))).DefaultIfEmpty(1).Average();
        foreach (var team in stage.Players.GroupBy(static player => player.Team))
        {
            var tour = tours[team.Key] = new Tour([.. goods.AreaConfigs.SelectMany(group =>
                stage.Run.AreasOf(group.AreaGroupGUID).OrderBy(static _ => Random.Shared.Next()).Take(group.RandomCount))]);
            SendOn(tour, team.FirstOrDefault(static player => player.IsHere)?.Place ?? places[0]);
        }
    }

    bool IsMatch => tours.Count > 1;

    internal override int Most => tours.Values.Max(static tour => tour.Areas.Length);

    internal override int Count => tours.Values.Max(static tour => tour.Next);

    internal override bool Holds => tours.Values.All(tour => tour.IsDone || IsMatch && LeftOf(tour) == 0);

    internal override bool IsLost => !IsMatch && !Holds && Left == 0;

    internal override long? Left => tours.Values.Select(LeftOf).Max();

    internal override IEnumerable<Mark> Marks => tours.Values.SelectMany(MarksOf);

    internal override int CountOf(RunPlayer player) => tours[player.Team].Next;

    internal override long? LeftOf(RunPlayer player) => LeftOf(tours[player.Team]);

    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => MarksOf(tours[player.Team]);

    internal override void Look()
    {
        foreach (var (team, tour) in tours)
            if (!tour.IsDone && LeftOf(tour) != 0 && stage.Players.Any(player => player.Team == team && player.IsHere && stage.Run.IsIn(tour.Areas[tour.Next], player.Place)))
                Deliver(team, tour);
        if (!IsMatch && stage.Run.Mission.main.missionProperties.dungeonId == 0)
            return;
        var rank = 0;
        foreach (var team in stage.Players.GroupBy(static player => player.Team).OrderByDescending(static team => team.Max(static player => player.Money)))
        {
            rank++;
            foreach (var player in team)
                (player.Rank, player.Score) = (rank, player.Money / 100);
        }
    }

    void Deliver(int team, Tour tour)
    {
        var (left, limit) = (LeftOf(tour) ?? 0, tour.Limit);
        var pay = goods.RewardNumber + (limit > 0 ? (int)(goods.ExtraRewardNumber * left / limit) : 0);
        var reached = stage.Run.MarkOf(tour.Areas[tour.Next]).Place;
        tour.Next++;
        SendOn(tour, reached);
        foreach (var player in stage.Players.Where(player => player.Team == team))
        {
            player.Money += pay;
            player.Delivered = tour.Next;
            if (limit > 0)
                player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = Ratings - (int)(Math.Min(left, limit - 1) * Ratings / limit) });
            player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = InARow, ParamList = { tour.Next, pay } });
        }
    }

    /// His time for the next place begins.
    void SendOn(Tour tour, Vector3 from)
    {
        tour.Start = stage.Run.Time;
        if (!tour.IsDone)
            tour.Limit = (long)(goods.TimeLimit * float.Lerp(WayTo(stage.Run.MarkOf(tour.Areas[tour.Next]).Place, from) / usualWay, 1, Departure));
    }

    /// Streets run along both axes.
    static float WayTo(Vector3 place, Vector3 from) => MathF.Abs(place.X - from.X) + MathF.Abs(place.Z - from.Z);

    long? LeftOf(Tour tour) => goods.TimeLimit > 0 ? Math.Max(0, tour.Limit - (long)((stage.Run.Time - tour.Start) * 1000)) : null;

    IEnumerable<Mark> MarksOf(Tour tour) => tour.IsDone ? [] : [stage.Run.MarkOf(tour.Areas[tour.Next])];

    sealed class Tour(string[] areas)
    {
        internal string[] Areas => areas;

        internal int Next { get; set; }

        internal double Start { get; set; }

        /// Milliseconds for the next place.
        internal long Limit { get; set; }

        internal bool IsDone => Next == areas.Length;
    }
}
