using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Shows each player in a loot run where to go next: to the fuses while the alarm stops the lifts, to a locker while carrying treasure, to
/// the lift with enough of it, and finally to the way out.
/// </summary>
static class RunGuide
{
    /// <summary>Row of the table MapIcon: a star.</summary>
    const int MapIcon = 10014;

    /// <summary>Row of the table LegendInfo: a ring on the ground.</summary>
    const int Ring = 51;

    /// <summary>Number by which clients know the colour of the mark on the map.</summary>
    const int Yellow = 3;

    /// <summary>Diameter of the ring in metres.</summary>
    const float Width = 2;

    internal static void Lead(LootRun run, Runner runner, Citizen citizen, int carried)
    {
        var place = runner.Result != PlaySettleResult.None ? null : FindNext(run, runner, carried);
        if (place == runner.Mark)
            return;
        runner.Mark = place;
        var marks = new PlayerTagProto();
        if (place is { } next)
            foreach (var (where, icon) in new[] { (MapType.MiniMap, MapIcon), (MapType.World, Ring) })
                marks.TagInfoList.Add(new MapTagProto
                {
                    TagUnique = (uint)where + 1, MapType = where, IconType = icon,
                    IconColor = where == MapType.World ? Yellow : 0, TagType = TagType.Position,
                    Pos = Scene.Of(next), Rotation = new(), Scale = Width, EdgeDisplay = true,
                });
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { TagData = marks });
    }

    static Vector3? FindNext(LootRun run, Runner runner, int carried)
    {
        if (run.IsExit(runner.Floor))
            return run.WayOut;
        if (run.IsAlarmFull)
            return PlaceOf("FuseBox");
        if (carried + runner.Locker.Sum(run.ValueOf) >= run.Rules.goalPriceValue)
            return run.LiftOf(runner.Floor);
        return carried > 0 && runner.Locker.Count < run.Rules.lootMaxNum ? PlaceOf("Locker") : null;

        Vector3? PlaceOf(string kind) =>
            run.ThingsOn(runner.Floor).FirstOrDefault(thing => thing.Kind.Name == kind)?.Place;
    }
}
