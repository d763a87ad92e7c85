/*
 * Checks routes through the streets and the marks kept by the legend control, on the tables and
 * the street net of the content folder. xUnit makes a new object for each test, but the managers
 * are static and set up only if there are none yet, so the tests share their state. The loop's
 * time moves when Wait advances the manual clock. The route tests ask WaysTo for points and
 * measure them; the mark tests send messages and read the dictionaries after a late update.
 */
using City;
using City.Props;
using Engine.Assets;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>Tests the map with the city's own tables, without drawing.</summary>
public sealed class MapTests
{
    const ulong Self = 1, OwnTeam = 5;

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public MapTests()
    {
        loop = new GameLoop(clock);
        // Comes before the early return, because the loop is new for each test while the managers
        // may exist already.
        Workers.KeepPaceWith(loop);
        if (MapManager.IsInstanced)
            return;
        AssetStore.Open("Content", new ContentFolder(PictureTest.BuildContent()));
        Define.projectType = EProjectType.Bundle;
        ManagerCenter.CreateInstance();
        Wait(LoaderManager.CreateInstance());
        ConfigCenter.Init();
        Wait(DataManager.CreateInstance());
        Wait(MapManager.CreateInstance());
        MapManager.ReloadMap(1);
    }

    static MapLegendControl Legends => MapManager.LegendControl;

    [Fact]
    public void Every_place_has_a_route_to_every_other_one()
    {
        var streets = LoaderManager.LoadAssetSync<StreetNet>("UI/Map/City.asset")!;
        // Areas have no mark, only a name.
        var places = ConfigLoader.StaticLocationMap.Values.Where(static row => ConfigLoader.MapIconMap[row.icon].legendCfg != 0)
            .Select(static row => row.position).ToArray();
        var mostSaved = 0f;
        foreach (var goal in places)
        {
            var ways = new WaysTo(streets, goal);
            var walks = new WaysTo(streets, goal, isOnFoot: true);
            foreach (var start in places.Where(start => start != goal))
            {
                var points = new List<Vector3>();
                ways.AddWay(start, points);
                Assert.Equal((start, goal), (points[0], points[^1]));
                // The sum of all steps. For a place 500 units away it may be up to 500 * 1.6 + 150
                // = 950.
                var length = points.Zip(points.Skip(1), Vector3.Distance).Sum();
                var walk = new List<Vector3>();
                walks.AddWay(start, walk);
                var saved = length - walk.Zip(walk.Skip(1), Vector3.Distance).Sum();
                // A route on foot must not be longer than the other one; 0.1 allows for rounding
                // in the sums.
                Assert.InRange(saved, -0.1f, float.PositiveInfinity);
                mostSaved = Math.Max(mostSaved, saved);
                // The longest way to a near place is once round a block; the route must not lead round the city.
                Assert.InRange(length, Vector3.Distance(start, goal), Vector3.Distance(start, goal) * 1.6f + 150);
                // The first and last steps join a place to the streets and may be longer, so they
                // are left out. A route of one or two steps has nothing to check here.
                Assert.All(points.Zip(points.Skip(1)).Skip(1).SkipLast(1),
                    step => Assert.InRange(Vector3.Distance(step.First, step.Second), 0, 160));
            }
        }

        // Some routes are shorter because they cross a park.
        Assert.InRange(mostSaved, 20, float.PositiveInfinity);

        // A route for boats doesn't lead over land.
        var (boat, buoy) = (new Vector3(-300, -1.5f, -495), new Vector3(-20, -1.5f, -440));
        var crossing = new List<Vector3>();
        new WaysTo(streets, buoy).AddWay(boat, crossing);
        Assert.Equal([boat, buoy], crossing);
    }

    [Fact]
    public void Ways_leave_the_streets_on_airfields_but_not_through_houses()
    {
        var streets = LoaderManager.LoadAssetSync<StreetNet>("UI/Map/City.asset")!;
        var city = CityPlan.Make(CityRecipe.Size);
        var planes = city.Vehicles.Where(static vehicle => vehicle.Model == "Plane").Select(static plane => plane.Place).ToArray();
        // The fixed seed gives the same 700 candidates in each run; those inside houses are
        // dropped.
        var random = new Random(3);
        var places = Enumerable.Range(0, 700).Select(_ => new Vector3(random.Next(-500, 500), 0, random.Next(-380, 500)))
            .Where(place => !IsInHouse(place)).Concat(planes).ToArray();
        foreach (var goal in places)
        {
            var ways = new WaysTo(streets, goal);
            foreach (var start in places)
            {
                var points = new List<Vector3>();
                ways.AddWay(start, points);
                if (planes.Contains(start) && planes.Contains(goal))
                    Assert.Equal([start, goal], points);
                // Short ways out of a yard may lead through the houses around it.
                var length = Vector3.Distance(start, goal);
                // Only a direct way of two points and more than 100 units is sampled, every 2
                // units: a way of 101 units at 0, 2 and so on up to 100.
                for (var at = 0f; points.Count == 2 && length > 100 && at < length; at += 2)
                    Assert.False(IsInHouse(Vector3.Lerp(start, goal, at / length)), $"The way from {start} to {goal} crosses a house.");
            }
        }
        // From the ground before a hangar, the way must not lead through it.
        var hangars = city.Things.FindAll(static thing => thing.Model == "Hangar");
        Assert.NotEmpty(hangars);
        foreach (var hangar in hangars)
        {
            // Twelve units out along the hangar's own z axis. IsIn reaches 7 along it, so the
            // point is 5 units outside.
            var before = hangar.Place + Vector3.Transform(new Vector3(0, 0, 12), Angles.ToRotation(new Vector3(0, hangar.Turn, 0)));
            foreach (var place in places.Where(place => Vector3.Distance(place, before) > 100))
                foreach (var (start, goal) in new[] { (before, place), (place, before) })
                {
                    var points = new List<Vector3>();
                    new WaysTo(streets, goal).AddWay(start, points);
                    // A step is sampled at 100 points from 0 to 0.99 of its length, so one of 400
                    // units is tested every 4. Its end is the start of the next step.
                    Assert.DoesNotContain(points.Zip(points.Skip(1)), step => Enumerable.Range(0, 100)
                        .Any(at => hangars.Exists(one => IsIn(one, Vector3.Lerp(step.First, step.Second, at / 100f)))));
                }
        }

        static bool IsIn(Thing thing, Vector3 place)
        {
            // The opposite turn brings the place into the hangar's own axes, where a plain box of
            // 18 by 14 is enough. Height is ignored.
            var at = Vector3.Transform(place - thing.Place, Angles.ToRotation(new Vector3(0, -thing.Turn, 0)));
            return Math.Abs(at.X) < 9 && Math.Abs(at.Z) < 7;
        }

        bool IsInHouse(Vector3 place) => city.Houses.Exists(house => house.IsNear(new Vector2(place.X, place.Z), 0));
    }

    [Fact]
    public void The_map_shows_team_mates_and_wanted_players()
    {
        var others = new GetAllPlayerInfoRes
            { PlayerInfo = { Player(Self, OwnTeam), Player(2, OwnTeam), Player(3, OwnTeam), Player(4, 9) } }.PlayerInfo;
        Enter(team: null);
        Legends.UpdatePedLegends(others);
        Assert.Empty(Shown(MapLegendType.Ped));

        Enter(OwnTeam);
        Legends.UpdatePedLegends(others);
        Assert.Equal([2, 3], Shown(MapLegendType.Ped));
        // Keys of wanted marks count from 0 and aren't ids: the player himself is left out, and 3
        // and 4 become 0 and 1. Player 3 then no longer has the mark of a team mate.
        EventManager.SendEvent(MapEvents.UpdateWantedPlayerLegend,
            new WorldWantedInfo { WantedList = { Wanted(Self), Wanted(3), Wanted(4) } });
        Legends.UpdatePedLegends(others);
        Assert.Equal([2], Shown(MapLegendType.Ped));
        Assert.Equal([0, 1], Shown(MapLegendType.WantedPlayer));
        EventManager.SendEvent(MapEvents.UpdateWantedPlayerLegend, new WorldWantedInfo { WantedList = { Wanted(4) } });
        Assert.Equal([0], Shown(MapLegendType.WantedPlayer));
        Assert.Equal(40, Legends.AllLegendDicts[MapLegendType.WantedPlayer][0].position.X);

        // Role ids are ten times the entity ids, because a wanted entry names only the role: 30 is
        // entity 3.
        static BriefPlayerInfo Player(ulong id, ulong team) =>
            new() { EntityId = id, TeamId = team, BaseInfo = new() { RoleId = id * 10, Name = "P" + id } };
        static BroadCastWantedPlayer Wanted(ulong id) => new() { RoleId = id * 10, Positions = new() { X = id * 10 } };
    }

    [Fact]
    public void The_map_shows_characters_only_while_they_fight()
    {
        Tell(isFighting: false, isDead: false);
        Pass(1.1f);
        Assert.Empty(Shown(MapLegendType.Npc));
        Tell(isFighting: true, isDead: false);
        Pass(1.1f);
        Assert.Equal([7], Shown(MapLegendType.Npc));
        Assert.Equal(12, Legends.AllLegendDicts[MapLegendType.Npc][7].position.X);
        Tell(isFighting: true, isDead: true);
        // Death must take the mark away after 0.01 seconds already, although the flag still tells
        // of a fight.
        Pass(0.01f);
        Assert.Empty(Shown(MapLegendType.Npc));

        // Fighting is told by the stack of flag 289, 1 while it lasts and 0 otherwise; id and
        // position stay the same.
        static void Tell(bool isFighting, bool isDead) => DataManager.UpdateFrameData(new FrameDataUpdate
        {
            Npcs =
            {
                new()
                {
                    EntityId = 7, Transform = new() { Position = new() { X = 12 }, Rotate = new() }, Status = new() { IsDead = isDead },
                    GasInfo = new() { GameplayFlagList = { new GameplayFlagProto { Flag = 289, Stack = isFighting ? 1 : 0 } } },
                },
            },
        }, false);
    }

    [Fact]
    public void A_mark_that_is_removed_and_added_in_the_same_frame_stays()
    {
        Legends.AddMissionLegend(1, 10014, Vector3.Zero);
        Assert.Equal([1], Shown(MapLegendType.Mission));
        // Clearing and adding happen without a late update between them. The one in Shown must
        // keep the new mark, although its id was just removed.
        Legends.ClearMissionLegend();
        Legends.AddMissionLegend(1, 10014, Vector3.One);
        Assert.Equal([1], Shown(MapLegendType.Mission));
        Assert.Contains(Legends.AllLegendDicts[MapLegendType.Mission][1], Legends.HudLegendDict);
        Legends.RemoveMissionLegend(1);
        Assert.Empty(Shown(MapLegendType.Mission));
        Assert.Empty(Legends.HudLegendDict);
    }

    static void Enter(ulong? team) => DataManager.EnterScene(new EnterSceneRes
    {
        EntityId = Self,
        SelfInfo = new PlayerDataUpdate { EntityId = Self, BaseInfo = new() { RoleId = 10 },
            TeamInfo = new() { TeamInfo = team == null ? null : new() { TeamId = team.Value } } },
    });

    static void Pass(float seconds)
    {
        Legends.Update(seconds);
        Legends.OnLateUpdate();
    }

    /// <summary>
    /// Runs a late update first, so that changes made since the last one are in the dictionary. The
    /// assertions also compare the order of the keys.
    /// </summary>
    static ulong[] Shown(MapLegendType type)
    {
        Legends.OnLateUpdate();
        return [.. Legends.AllLegendDicts[type].Keys];
    }

    /// <summary>
    /// Moves the clock by 0.02 seconds a step until the task ends. GetResult then throws the task's
    /// own exception, so a failed setup stops the test here.
    /// </summary>
    void Wait(Task task)
    {
        while (!task.IsCompleted)
        {
            clock.Advance(0.02);
            loop.Step();
        }
        task.GetAwaiter().GetResult();
    }
}
