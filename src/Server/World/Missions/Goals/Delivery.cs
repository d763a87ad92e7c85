using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// One place after the other, drawn by chance, each with its own time; what is left of it earns more. Teams have their own tours, and who has
/// earned more is ahead.
sealed class Delivery : Goal
{
    /// Of the news that rate a delivery: from 1 for the fastest to 3, and how many there were in a row.
    const int Ratings = 3, InARow = 4;

    readonly DeliverGoods goods;
    readonly RunStage stage;
    readonly Dictionary<int, Tour> tours = [];

    internal Delivery(DeliverGoods goods, RunStage stage)
    {
        (this.goods, this.stage) = (goods, stage);
        foreach (var team in stage.Players.Select(static player => player.Team).Distinct())
            tours[team] = new Tour([.. goods.AreaConfigs.SelectMany(group =>
                stage.Run.AreasOf(group.AreaGroupGUID).OrderBy(static _ => Random.Shared.Next()).Take(group.RandomCount))], stage.Run.Time);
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
        var left = LeftOf(tour) ?? 0;
        var pay = goods.RewardNumber + (goods.TimeLimit > 0 ? (int)(goods.ExtraRewardNumber * left / goods.TimeLimit) : 0);
        tour.Next++;
        tour.Start = stage.Run.Time;
        foreach (var player in stage.Players.Where(player => player.Team == team))
        {
            player.Money += pay;
            player.Delivered = tour.Next;
            if (goods.TimeLimit > 0)
                player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = Ratings - (int)(Math.Min(left, goods.TimeLimit - 1) * Ratings / goods.TimeLimit) });
            player.Push(SceneCmd.GameTipNtf, new GameTipNtf { TipType = InARow, ParamList = { tour.Next, pay } });
        }
    }

    long? LeftOf(Tour tour) => goods.TimeLimit > 0 ? Math.Max(0, goods.TimeLimit - (long)((stage.Run.Time - tour.Start) * 1000)) : null;

    IEnumerable<Mark> MarksOf(Tour tour) => tour.IsDone ? [] : [stage.Run.MarkOf(tour.Areas[tour.Next])];

    sealed class Tour(string[] areas, double start)
    {
        internal string[] Areas => areas;

        internal int Next { get; set; }

        internal double Start { get; set; } = start;

        internal bool IsDone => Next == areas.Length;
    }
}
