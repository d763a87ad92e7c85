using System.Numerics;
using City;
using City.Houses;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Roads.Records;
using Engine;
using Engine.Entities;

namespace CityTests;

/// <summary>Looks at all pedestrians once a second and counts what they should never do.</summary>
sealed class CrowdWatch
{
    /// <summary>Metres around a player in which no pedestrian should be.</summary>
    const float RoomOfPlayer = 0.35f;

    /// <summary>Metres by which a house is enlarged; below 0, because people may stand in its doors.</summary>
    const float Wall = -0.15f;

    /// <summary>Size in metres of the squares in which houses are looked up.</summary>
    const float Cell = 32;

    readonly DrivenCity city;
    readonly Pavements pavements;
    readonly Query people;
    readonly ILookup<(int, int), House> houses;
    readonly List<Vector3> players = [];
    readonly HashSet<(int, int)> walked = [];
    readonly Dictionary<Entity, Seen> known = [];

    internal CrowdWatch(DrivenCity city, int size, int playerCount)
    {
        this.city = city;
        pavements = city.World.Single<PavementsReference>().Value;
        people = city.World.Query().All<StateComponent, DestinationComponent, LocalTransform>();
        houses = CityPlan.Make(size).Houses.SelectMany(static house => CellsOf(house).Select(cell => (cell, house)))
            .ToLookup(static entry => entry.cell, static entry => entry.house);
        // Puts the players in the middle of pavements, where they are in everybody's way.
        var ways = Ways.Where(way => !pavements.Graph.IsCrossing(way.From, way.To)).ToArray();
        for (var i = 0; i < playerCount; i++)
        {
            var (from, to) = ways[i * 37 % ways.Length];
            players.Add((pavements.Graph[from].Position + pavements.Graph[to].Position) / 2);
            var player = city.World.Create();
            city.World.Add(player, new NpcTypeComponent(NpcType.Player));
            city.World.Add(player, new LocalTransform(players[^1], Quaternion.Identity));
        }
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, _) => Killed++);
    }

    /// <summary>
    /// State of a person one second ago, with the seconds for which the person has stood in the way and has been on a road.
    /// </summary>
    readonly record struct Seen(ActionState State, Vector3 Place, int Stands, int OnRoad, int Crosswalk);

    internal int Killed { get; private set; }

    internal int SetOutAtRed { get; private set; }

    /// <summary>The longest time in seconds for which a person stood in the way.</summary>
    internal int LongestStand { get; private set; }

    internal float LongestCrossing { get; private set; }

    /// <summary>Sum of all seconds that people sat.</summary>
    internal int Sitting { get; private set; }

    internal int InCars { get; private set; }

    internal int InHouses { get; private set; }

    internal int InPlayers { get; private set; }

    internal float WalkedShare
    {
        get
        {
            var ways = Ways.ToList();
            return ways.Count(way => walked.Contains(way) || walked.Contains((way.To, way.From))) / (float)ways.Count;
        }
    }

    IEnumerable<(int From, int To)> Ways
    {
        get
        {
            for (var node = 0; node < pavements.Graph.Count; node++)
                foreach (var next in pavements.Graph.GetConnected(node).ToArray())
                    if (pavements.Graph[node].Type == PedestrianNodeType.Default
                        && pavements.Graph[next].Type == PedestrianNodeType.Default)
                        yield return (node, next);
        }
    }

    public override string ToString() =>
        $"{WalkedShare:P0} of the ways walked, {Sitting} s sat, {SetOutAtRed} set out at red, {LongestStand} s stood in the way, "
        + $"{LongestCrossing:0} s too long on a road, {Killed} run over; "
        + $"seconds in cars {InCars}, in houses {InHouses}, in players {InPlayers}";

    internal void Look()
    {
        foreach (var rows in people)
            foreach (var i in rows)
                Look(rows.Entities[i], rows.Read<StateComponent>()[i].ActionState, rows.Read<DestinationComponent>()[i],
                    rows.Read<LocalTransform>()[i].Position);
        InCars += city.CountInCars();
    }

    void Look(Entity person, ActionState state, in DestinationComponent way, Vector3 place)
    {
        var (from, to) = (way.PreviousDestinationNode, way.DestinationNode);
        known.TryGetValue(person, out var last);
        var isWalking = new StateComponent(state).IsWalking;
        var stands = isWalking && last.State == state && Vector3.Distance(last.Place, place) < 0.2f ? last.Stands + 1 : 0;
        var crosswalk = state == ActionState.CrossingTheRoad ? pavements.Graph[from].Crosswalk : -1;
        var onRoad = crosswalk < 0 ? 0 : crosswalk == last.Crosswalk ? last.OnRoad + 1 : 1;
        known[person] = new Seen(state, place, stands, onRoad, crosswalk);
        walked.Add((from, to));
        Sitting += state == ActionState.Sitting ? 1 : 0;
        LongestStand = Math.Max(LongestStand, stands);
        if (onRoad > 0)
            LongestCrossing = MathF.Max(LongestCrossing,
                onRoad - Vector3.Distance(pavements.Graph[from].Position, pavements.Graph[to].Position) / 1.3f);
        if (onRoad == 1 && last.Place != default && last.State != ActionState.ScaryRunning && !WasGreen(pavements.Graph[from].Light))
            SetOutAtRed++;
        if (pavements.Graph[from].Type != PedestrianNodeType.House && pavements.Graph[to].Type != PedestrianNodeType.House
            && houses[CellOf(place.X, place.Z)].Any(house => house.IsNear(new Vector2(place.X, place.Z), Wall)))
            InHouses++;
        foreach (var player in players)
            InPlayers += Vector3.Distance(player, place) < RoomOfPlayer ? 1 : 0;
    }

    /// <summary>Returns whether the light is green, or was when people were last looked at a second ago.</summary>
    bool WasGreen(int light) => light < 0 || pavements.Roads.StateOf(light) == LightState.Green
        || pavements.Roads.StateOf(light, Time.Now - 1.1) == LightState.Green;

    static (int, int) CellOf(float x, float z) => ((int)MathF.Floor(x / Cell), (int)MathF.Floor(z / Cell));

    static IEnumerable<(int, int)> CellsOf(House house)
    {
        var reach = house.Size.Length() / 2;
        var (left, near) = CellOf(house.Middle.X - reach, house.Middle.Y - reach);
        var (right, far) = CellOf(house.Middle.X + reach, house.Middle.Y + reach);
        for (var x = left; x <= right; x++)
            for (var z = near; z <= far; z++)
                yield return (x, z);
    }
}
