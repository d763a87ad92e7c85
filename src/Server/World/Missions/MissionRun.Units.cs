using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Puts up the people, vehicles and things of a mission, and finds its areas.</summary>
sealed partial class MissionRun
{
    /// <summary>Size in metres of an area that has none of its own: width, height and depth.</summary>
    static readonly Vector3 usual = new(6, 4, 6);

    /// <summary>Roles that can see the units of the mission.</summary>
    readonly HashSet<ulong> roles = [];

    /// <summary>Units that the mission uses, with their description. Those of a level disappear with it.</summary>
    readonly List<(MissionUnit What, SceneEntity Unit, MissionLevel? Level)> units = [];

    /// <summary>Things of the city that the mission only borrows.</summary>
    readonly HashSet<SceneEntity> lent = [];

    /// <summary>Index of the next point on the path of each person.</summary>
    readonly Dictionary<Npc, int> corners = [];

    /// <summary>Returns the units with this name, or in the group with this name.</summary>
    internal IEnumerable<SceneEntity> Units(string name)
    {
        foreach (var (what, unit, _) in units)
            if (what.unitguid == name || what.clusterName == name)
                yield return unit;
    }

    internal bool HasPutUp(SceneEntity unit) => units.Exists(put => put.Unit == unit);

    internal IEnumerable<string> AreasOf(string name) => Mission.areas
        .Where(area => area.unitguid == name || area.clusterName == name).Select(static area => area.unitguid);

    internal bool IsIn(string name, Vector3 place)
    {
        if (Array.Find(Mission.areas, area => area.unitguid == name) is not { } area)
            return false;
        var size = area.Volume == default ? usual : area.Volume;
        var way = place - PlaceOf(area);
        if (MathF.Abs(way.Y) > size.Y)
            return false;
        if (area.area_type is AreaType.Circle or AreaType.Sphere or AreaType.Point)
            return way.X * way.X + way.Z * way.Z <= size.X * size.X / 4;
        var (sin, cos) = MathF.SinCos(area.angleBar.Y * MathF.PI / 180);
        return MathF.Abs(way.X * cos - way.Z * sin) <= size.X / 2 && MathF.Abs(way.X * sin + way.Z * cos) <= size.Z / 2;
    }

    internal Mark MarkOf(AreaCondition condition) =>
        MarkOf(condition.AreaGUID) with { IsOnMap = condition.MinimapShowTarget, IsInStreet = condition.WorldShowTarget };

    internal Mark MarkOf(string name) => Array.Find(Mission.areas, area => area.unitguid == name) is { } area
        ? new Mark(PlaceOf(area), CarrierOf(area), area.Volume == default ? usual.X : area.Volume.X) : default;

    SceneEntity? CarrierOf(SceneAreaInstance area) => area.parentUnitGuid == "" ? null : Units(area.parentUnitGuid).FirstOrDefault();

    Vector3 PlaceOf(SceneAreaInstance area) => CarrierOf(area)?.Place ?? area.position;

    /// <summary>Puts up the units of the levels that a stage starts. A level that the last stage has started, too, simply stays.</summary>
    void PutUpLevels(SubMission stage)
    {
        foreach (var level in LevelsOf(stage))
            if (!units.Exists(put => put.Level == level))
                PutUp(level.units, level);
    }

    void PutUp(IEnumerable<MissionUnit> wanted, MissionLevel? level = null)
    {
        foreach (var what in wanted)
        {
            // If the city already has such a thing at this place, for example a bench or door, the mission uses that instead of creating
            // its own.
            if (what.thing != "" && Server.Features.Get<Things>().Find(Scene, what.thing, what.position) is { } known)
            {
                units.Add((what, known, level));
                lent.Add(known);
                continue;
            }
            var unit = Make(what);
            unit.OnlyFor = roles;
            if (unit is Npc person)
            {
                person.State.MonsterInfo!.IsOnMission = true;
                Server.Features.Get<Neighbours>().Lend(person, roles);
            }
            if (unit.Vitals is { } vitals)
                vitals.Died += harm => Hear(DeedKind.Killed, harm.By, unit);
            units.Add((what, unit, level));
        }
    }

    IEnumerable<MissionLevel> LevelsOf(SubMission stage) => RunStage.LevelsOf(stage)
        .SelectMany(guid => Mission.levels.Where(level => level.Guid == guid));

    SceneEntity Make(MissionUnit what) => what switch
    {
        { vehicle: not "" } => MakeVehicle(what),
        { person: not "" } => MakePerson(what),
        { item: not "" } => Server.Features.Get<Things>().Put(Scene, "Find", what.position, what.angleBar.Y, what.item),
        _ => Server.Features.Get<Things>().Put(Scene, what.thing, what.position, what.angleBar.Y),
    };

    /// <summary>Creates a person, whose home is the end of the path if there is one.</summary>
    Npc MakePerson(MissionUnit what)
    {
        var home = what.way is [.., var end] ? end : what.position;
        var person = Server.Features.Get<Neighbours>().Put(Scene, what.person, home, what.angleBar.Y);
        if (what.way.Length > 0)
            person.PutAt(what.position);
        return person;
    }

    Vehicle MakeVehicle(MissionUnit what)
    {
        // A player who tries again may have left the vehicle of the last attempt here.
        const float near = 6;
        foreach (var old in Scene.Entities.Near<Vehicle>(what.position, near))
            if (!old.IsRidden && old.OnlyFor is { } owners && owners != roles && owners.Overlaps(roles))
                Scene.Entities.Remove(old);
        var vehicle = Server.Features.Get<Vehicles>().Put(Scene, what.vehicle, what.position, what.angleBar.Y);
        FindRoomFor(vehicle);
        if (what.item != "")
        {
            var goods = Server.Tables.Item.Values.First(row => row.guid == what.item).id;
            vehicle.Tell(update => update.GoodsInfo = new Protocol.GoodsProto { ItemId = goods });
        }
        if (what.person != "")
        {
            var chauffeurs = Server.Features.Get<Chauffeurs>();
            Server.Features.Get<Neighbours>().Lend(chauffeurs.Hire(vehicle, what.person), roles);
            chauffeurs.Send(vehicle, what.way.Length > 0 ? what.way[^1] : null, what.speed);
        }
        return vehicle;
    }

    /// <summary>
    /// Moves a new vehicle a little forwards or back if another one stands in its place, such as the car in which the player has come.
    /// </summary>
    void FindRoomFor(Vehicle vehicle)
    {
        const float slack = 0.1f, far = 12;
        var (place, turn) = (vehicle.Place, vehicle.Turn);
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(turn));
        foreach (var step in (ReadOnlySpan<float>)[6, -6, 12, -12])
        {
            if (!Scene.Entities.Near<Vehicle>(vehicle.Place, far).Any(other => other != vehicle && other.OnlyFor?.Overlaps(roles) != false
                && vehicle.Touches(other, slack)))
                return;
            vehicle.Move(place + ahead * step, turn, default, Server.Universe.Now);
        }
    }

    /// <summary>Sends people on to the next point of their paths, unless they are busy, and keeps vehicles from being removed.</summary>
    void LeadUnits()
    {
        foreach (var (what, unit, _) in units)
            if (unit is Vehicle car)
                car.LeftAt = Server.Universe.Now;
            else if (unit is Npc { IsGoing: false, Mind: NeighbourMind { HasTime: true } } npc
                && corners.GetValueOrDefault(npc) is var corner && corner < what.way.Length
                && stages.Exists(stage => stage.What.missionID >= what.wayStage))
            {
                npc.Go(what.way[corner], runs: false);
                corners[npc] = corner + 1;
            }
    }

    /// <summary>Removes the units of the mission. After a victory, its people stay for a while.</summary>
    internal void TakeDown()
    {
        foreach (var (_, unit, _) in units)
            TakeDown(unit);
    }

    /// <summary>Removes the units of levels that neither a running stage has started nor one of the next stages will.</summary>
    void TakeDownLevels()
    {
        var needed = stages.Select(static stage => stage.What).Concat(Mission.stages.Where(next => waiting.ContainsKey(next.missionID)))
            .SelectMany(LevelsOf).ToArray();
        TakeDown(put => put.Level != null && !needed.Contains(put.Level));
    }

    void TakeDown(Predicate<(MissionUnit What, SceneEntity Unit, MissionLevel? Level)> which)
    {
        foreach (var put in units.FindAll(which))
        {
            units.Remove(put);
            TakeDown(put.Unit);
        }
    }

    void TakeDown(SceneEntity unit)
    {
        if (lent.Contains(unit))
            return;
        if (unit is Npc npc)
        {
            if (Result == RunResult.Won && npc.Vitals is not { IsDead: true })
                Server.Features.Get<Runs>().Stay(npc);
            else
                Server.Features.Get<Neighbours>().Remove(npc);
        }
        else if (unit is Vehicle { Seats: [{ Person: { } driver }, ..] } driven)
        {
            Server.Features.Get<Neighbours>().Remove(driver);
            Server.Features.Get<Vehicles>().Remove(driven);
        }
        else if (unit is Vehicle car && car.Seats.Any(static seat => seat.Rider != null))
            // The vehicle has passengers, so it is removed like any abandoned one when they have left it.
            car.LeftAt = Server.Universe.Now;
        else
            unit.Scene?.Entities.Remove(unit);
    }
}
