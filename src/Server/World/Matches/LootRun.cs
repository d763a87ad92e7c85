using System.Globalization;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The scene of one loot run through the department store, with its clock, floors and alarm.</summary>
sealed class LootRun : MatchScene
{
    /// <summary>Seconds for which the scene stays after the last player's run has ended.</summary>
    const double Aftermath = 60;

    /// <summary>Maximum distance in metres from a lift to use it.</summary>
    const float AtLift = 4.5f;

    /// <summary>Radius of the ring at the way out, in metres.</summary>
    const float WayOutRadius = 2.4f;

    /// <summary>Seconds by which a client's clock may be ahead.</summary>
    const double Slack = 0.4;

    /// <summary>
    /// Distance in metres from a player within which guards don't come out of a door: the player may have just used it, and would have all
    /// of them behind.
    /// </summary>
    const float OwnDoor = 7;

    /// <summary>Seconds during which all shots raise the alarm only once.</summary>
    const double Noise = 5;

    /// <summary>Row of the table Shop from which players can buy supplies during the run.</summary>
    internal const int Supplies = 14;

    /// <summary>Name of the builder's files for this scene.</summary>
    const string Name = "Store";

    readonly Universe universe;
    readonly Tables tables;
    readonly Guards guards;
    readonly double madeAt;

    /// <summary>Cases that hold the key to the next floor.</summary>
    readonly HashSet<Thing> keys = [];

    /// <summary>Floors that were unlocked, with the role that found the key.</summary>
    readonly Dictionary<int, ulong> unlocked = [];
    PlayStage stage;

    /// <summary>Time at which the current stage ends, in seconds on the server's clock.</summary>
    double stageEnds;

    /// <summary>Time until which the alarm can't rise, in seconds on the server's clock.</summary>
    double peaceUntil;

    /// <summary>Time until which shots don't raise the alarm again, in seconds on the server's clock.</summary>
    double quietUntil;

    /// <summary>Time at which the last player's run has ended, in seconds on the server's clock; null before that.</summary>
    double? overSince;

    internal LootRun(Universe universe, SceneKey key, Match match, Tables tables, Neighbours people) : base(universe, key, match)
    {
        (this.universe, this.tables, madeAt) = (universe, tables, universe.Now);
        Rules = tables.TreasureHuntPlay[match.Game.playId[0]];
        // The text in the table has the position, then a vertical bar and the rotation.
        var numbers = Rules.evacuationPoint.Split('|')[0].Split(',')
            .Select(static number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        WayOut = new Vector3(numbers[0], numbers[1], numbers[2]);
        foreach (var member in match.Camps.SelectMany(static camp => camp))
            Runners.Add(new Runner(member.AccountId, member.RoleId) { Floor = Rules.floorList[0] });
        Furnish();
        guards = new Guards(people, this, tables.GuardsIn(Name));
    }

    internal override Terrain Terrain => tables.TerrainOf(Name);

    internal TreasureHuntPlay Rules { get; }

    internal List<Runner> Runners { get; } = [];

    internal Vector3 WayOut { get; }

    internal int Alarm { get; private set; }

    internal bool IsAlarmFull => Alarm >= Rules.enemyRefresh;

    internal override TreasureHuntProto Game
    {
        get
        {
            var info = new TreasureHuntProto
            {
                PlayCfgId = Rules.id, GlobalShopId = Supplies, Stage = stage,
                StageEndStamp = (universe.Stamp + (long)((stageEnds - universe.Now) * 1000)) / 1000,
                AlterLevel = Rules.difficulty, TotalRewardValue = Runners.Sum(runner => runner.Locker.Sum(ValueOf)),
                EvacuationPointList = { new EvacuationPoint { Location = Of(WayOut), Rotation = new(), Radius = WayOutRadius,
                TimeInMs = LootRunRules.TimeInRing } },
                EmemyInfo = new EnemyRefreshProto { MaxNum = Math.Max(Rules.enemyRefresh, 1), NowNum = Alarm },
            };
            if (peaceUntil > universe.Now)
                info.EmemyInfo.StopInfo = new EnemyStopProto
                {
                    TotalTime = tables.TreasureInterfere.Values.First().stopTime,
                    EndStamp = (universe.Stamp + (long)((peaceUntil - universe.Now) * 1000)) / 1000,
                };
            foreach (var runner in Runners)
                info.PlayerList.Add(new TreasurePlayerProto
                {
                    RoleId = runner.Role, SettleResult = runner.Result, NowValue = runner.Locker.Sum(ValueOf) + runner.Carried,
                    NowFloorId = runner.Floor,
                });
            foreach (var floor in Rules.floorList)
                info.FloorList.Add(new TreasureFloorProto { FloorId = floor, UnlockRole = unlocked.GetValueOrDefault(floor) });
            return info;
        }
    }

    internal Runner? Of(Citizen citizen) => Runners.Find(runner => runner.Role == citizen.Role.Id);

    /// <summary>Returns a free place. Arriving players stand side by side.</summary>
    internal override Vector3 FindFirstPlace() => Enumerable.Range(0, 8)
        .Select(i => Rules.spawnPoint + new Vector3((i % 4 - 1.5f) * Apart, 0, i / 4 * Apart)).FirstOrDefault(IsFree, Rules.spawnPoint);

    internal int ValueOf(Heap heap) => heap.Count * (int)(tables.ItemBaseAttribute.GetValueOrDefault(heap.Item)
        ?.GetValueOrDefault(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE) ?? 0);

    void Furnish()
    {
        Furnish(tables, tables.ThingsIn(Name));
        // One random case on each floor holds the key to the next.
        foreach (var floor in Rules.floorList)
            if (ThingsOn(floor).Where(static thing => thing.Kind.DropGroup > 0).ToArray() is { Length: > 0 } cases)
                keys.Add(universe.Random.GetItems(cases, 1)[0]);
    }

    /// <summary>Returns the place and direction of a player's car. Null if there is no parking space left.</summary>
    internal (Vector3 Place, float Turn)? BayOf(Runner runner) => Runners.IndexOf(runner) switch
    {
        0 => (Rules.spawnPoint + Rules.spawnVehicleLocal1, Rules.spawnVehicleLocalEuler1.Y),
        1 => (Rules.spawnPoint + Rules.spawnVehicleLocal2, Rules.spawnVehicleLocalEuler2.Y),
        2 => (Rules.spawnPoint + Rules.spawnVehicleLocal3, Rules.spawnVehicleLocalEuler3.Y),
        3 => (Rules.spawnPoint + Rules.spawnVehicleLocal4, Rules.spawnVehicleLocalEuler4.Y),
        _ => null,
    };

    internal bool IsExit(int floor) => tables.TreasureFloor[floor].isExitFloor;

    internal IEnumerable<Thing> ThingsOn(int floor) => Entities.All<Thing>().Where(thing => FloorAt(thing.Place) == floor);

    internal Vector3 LiftOf(int floor) => tables.TreasureFloor[floor].transferLocation;

    /// <summary>Returns the middle of a floor. The floors have the same plan and lie side by side, the first one at the origin.</summary>
    Vector3 MiddleOf(int floor) => LiftOf(floor) - LiftOf(Rules.floorList[0]);

    internal int FloorAt(Vector3 place) => Rules.floorList.MinBy(floor => Vector3.DistanceSquared(MiddleOf(floor), place));

    /// <summary>Notes the floor of a player whom the server has moved, for example with the lift or after a rescue.</summary>
    protected override void Teleported(Citizen citizen)
    {
        if (Of(citizen) is not { } runner || FloorAt(citizen.Role.Place) is var floor && floor == runner.Floor)
            return;
        (runner.Floor, runner.InRingSince) = (floor, null);
        Changed();
    }

    /// <summary>Nobody can walk from one floor to another.</summary>
    internal override bool CanReach(Citizen citizen, Vector3 place) => Of(citizen) is not { } runner || FloorAt(place) == runner.Floor;

    /// <summary>Sends the new state of the run to all players with the next frame.</summary>
    internal void Changed() => HasGameChanged = true;

    /// <summary>
    /// Raises the alarm, because of noise, a broken lock, or a player whom a guard has seen. When it is full, guards come to each floor
    /// with a player.
    /// </summary>
    internal void Raise(int by)
    {
        if (stage != PlayStage.Going || peaceUntil > universe.Now || IsAlarmFull)
            return;
        Alarm = Math.Min(Alarm + by, Rules.enemyRefresh);
        Changed();
        if (!IsAlarmFull)
            return;
        // A full alarm switches the power on again, so each fuse can be pulled once more. Otherwise nobody could leave the floor.
        foreach (var thing in Entities.All<Thing>())
            if (thing.Kind.Name == "FuseBox")
                thing.Set(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, false);
        foreach (var floor in Runners.Where(static runner => runner.Result == PlaySettleResult.None).GroupBy(static runner => runner.Floor))
            if (People.FirstOrDefault(citizen => !citizen.Vitals.IsDead && floor.Any(runner => runner.Role == citizen.Role.Id)) is { } whom)
            {
                var door = DoorsOf(floor.Key).MaxBy(door => Vector3.Distance(door, whom.Role.Place));
                if (Vector3.Distance(door, whom.Role.Place) > OwnDoor)
                    guards.Reinforce(whom, door);
            }
    }

    /// <summary>
    /// Returns the doors through which guards come: the lift and the entrance. On upper floors the stairs replace the entrance, and the
    /// roof has only the lift.
    /// </summary>
    IEnumerable<Vector3> DoorsOf(int floor)
    {
        yield return LiftOf(floor);
        if (!IsExit(floor))
            yield return Rules.spawnPoint + MiddleOf(floor);
    }

    internal override void Fired()
    {
        if (universe.Now < quietUntil)
            return;
        quietUntil = universe.Now + Noise;
        Raise(1);
    }

    /// <summary>False for players whose run has ended: nobody attacks them while they read the result.</summary>
    internal override bool IsInPlay(Citizen citizen) => Of(citizen) is { Result: PlaySettleResult.None };

    /// <summary>Hides players who got out or gave up, while they read the result. Dead players stay visible.</summary>
    internal override bool IsVisible(Citizen citizen) => citizen.Vitals.IsDead || IsInPlay(citizen);

    internal override void Lose(Citizen citizen)
    {
        // The body isn't kept if the player has already returned over a new connection.
        if (citizen.IsLoaded && Of(citizen) is { Result: PlaySettleResult.None }
            && !Citizens.Any(other => other.Role.Id == citizen.Role.Id))
            Keep(citizen);
    }

    /// <summary>Removes the body of an offline player whose run has ended.</summary>
    internal void RemoveBody(Runner runner)
    {
        if (BodyOf(runner) is { IsAway: true } body)
            Remove(body);
    }

    Citizen? BodyOf(Runner runner) => People.FirstOrDefault(citizen => citizen.Role.Id == runner.Role);

    /// <summary>Resets the alarm, which then can't rise for a while.</summary>
    internal void Calm()
    {
        Alarm = 0;
        peaceUntil = universe.Now + tables.TreasureInterfere.Values.First().stopTime;
        Changed();
    }

    internal override void Opened(Citizen by, Thing thing)
    {
        Raise(1);
        if (!keys.Remove(thing) || Of(by) is not { } finder)
            return;
        var next = Rules.floorList.IndexOf(finder.Floor) + 1;
        if (next < Rules.floorList.Count && unlocked.TryAdd(Rules.floorList[next], by.Role.Id))
            Changed();
    }

    /// <summary>Returns the place of the lift on another floor. Throws if the player can't go there now.</summary>
    internal Vector3 Ride(Citizen citizen, int floor)
    {
        if (Of(citizen) is not { Result: PlaySettleResult.None } runner || !Rules.floorList.Contains(floor) || floor == runner.Floor)
            throw new RefusedException("The player can't take a lift to this floor.");
        if (Vector3.Distance(citizen.Role.Place, tables.TreasureFloor[runner.Floor].transferLocation) > AtLift)
            throw new RefusedException("The player isn't at a lift.", Refusal.TooFar);
        if (tables.TreasureFloor[runner.Floor].isExitFloor)
            throw new RefusedException("The player can't leave the exit floor by lift.", Refusal.FloorLocked);
        if (IsAlarmFull)
            throw new RefusedException("The lifts have stopped because of the alarm.", Refusal.LiftsStill);
        if (!IsOpen(floor))
            throw new RefusedException("The floor is locked.", Refusal.FloorLocked);
        return tables.TreasureFloor[floor].transferLocation;
    }

    bool IsOpen(int floor) => floor == Rules.floorList[0] || tables.TreasureFloor[floor].isExitFloor || unlocked.ContainsKey(floor);

    /// <summary>Tells whether the player has been in the ring long enough, on the server's clock.</summary>
    internal bool HasWaitedInRing(Runner runner) =>
        runner.InRingSince is { } since && universe.Now - since >= LootRunRules.TimeInRing / 1000d - Slack;

    /// <summary>Runs one frame. Returns the players whose run has ended in it, with the reason.</summary>
    internal IEnumerable<(Runner, PlaySettleReason)> Step()
    {
        var now = universe.Now;
        foreach (var runner in Runners)
        {
            var citizen = BodyOf(runner) is { IsAway: false } here ? here : null;
            runner.HasCome |= citizen != null;
            var isInRing = citizen is { Vitals.IsDead: false } && CanReach(citizen, WayOut)
                && Vector3.Distance(citizen.Role.Place, WayOut) <= WayOutRadius + 0.5f;
            runner.InRingSince = isInRing ? runner.InRingSince ?? now : null;
            runner.AwaySince = citizen == null ? runner.AwaySince ?? now : null;
            if (citizen == null)
                runner.Mark = null;
        }
        if (stage == PlayStage.AutoDefault && (Runners.TrueForAll(static runner => runner.HasCome) || now - madeAt > Match.WaitLeft))
            Begin(PlayStage.Ready, Rules.readyTime);
        else if (stage == PlayStage.Ready && now >= stageEnds)
            Begin(PlayStage.Going, Rules.playTime);
        guards.Step();
        if (peaceUntil > 0 && now >= peaceUntil)
        {
            peaceUntil = 0;
            Changed();
        }
        var isOver = stage == PlayStage.Going && now >= stageEnds;
        foreach (var runner in Runners.Where(static runner => runner.Result == PlaySettleResult.None).ToArray())
            if (isOver || runner.AwaySince is { } since && now - since > LongestAway)
                yield return (runner, PlaySettleReason.TimeOut);
            else if (BodyOf(runner) is { Vitals.IsDead: true, IsDown: false })
                yield return (runner, PlaySettleReason.UserDead);
        if (Runners.TrueForAll(static runner => runner.Result != PlaySettleResult.None))
            overSince ??= now;
        if (now - overSince > Aftermath || overSince != null && !Citizens.Any())
            End();
    }

    void Begin(PlayStage next, double seconds)
    {
        (stage, stageEnds) = (next, universe.Now + seconds);
        Changed();
    }
}
