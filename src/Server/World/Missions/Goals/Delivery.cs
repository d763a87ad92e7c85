using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// One place after the other, drawn by chance, each with its own time; what is left of it earns more.
sealed class Delivery : Goal
{
    readonly DeliverGoods goods;
    readonly RunStage stage;
    readonly string[] areas;
    double start;
    int next;

    internal Delivery(DeliverGoods goods, RunStage stage)
    {
        (this.goods, this.stage) = (goods, stage);
        areas = [.. goods.AreaConfigs.SelectMany(group =>
            stage.Run.AreasOf(group.AreaGroupGUID).OrderBy(static _ => Random.Shared.Next()).Take(group.RandomCount))];
        start = stage.Run.Time;
    }

    internal override int Most => areas.Length;

    internal override int Count => next;

    internal override bool IsLost => next < areas.Length && goods.TimeLimit > 0 && Left == 0;

    internal override long? Left => goods.TimeLimit > 0 ? Math.Max(0, goods.TimeLimit - (long)((stage.Run.Time - start) * 1000)) : null;

    internal override IEnumerable<Mark> Marks => next < areas.Length ? [stage.Run.MarkOf(areas[next])] : [];

    internal override void Look()
    {
        if (next == areas.Length || !stage.Players.Any(player => player.IsHere && stage.Run.IsIn(areas[next], player.Place)))
            return;
        var bonus = goods.TimeLimit > 0 ? (int)(goods.ExtraRewardNumber * (Left ?? 0) / goods.TimeLimit) : 0;
        foreach (var player in stage.Players)
            player.Money += goods.RewardNumber + bonus;
        next++;
        start = stage.Run.Time;
    }
}
