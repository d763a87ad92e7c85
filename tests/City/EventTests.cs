/*
 * Builds one simulated city for each test case, puts single pedestrians into it and checks where
 * they go, how they turn and which state they end in. Nearly all tests start with Walker, which
 * lets a person out halfway between two pavement nodes and sets his destination. A test then
 * changes the scene, by a scare, a hit, a car, a wall or a player, and steps the city with Run,
 * reading components of the person's entity between frames. Frames are counted at 25 to the
 * second, so 50 frames stand for two seconds. The city, its pavements and their graph are shared
 * by the methods of one case.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Roads.Records;
using CitySim.Traffic;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Tests how a pedestrian on his way reacts to events.</summary>
public sealed class EventTests : IDisposable
{
    readonly DrivenCity city = new(1024, 0);
    readonly Pavements pavements;
    readonly PedestrianGraph graph;

    /// <summary>
    /// xUnit creates a new instance for each case, so no person or car component carries over in
    /// the city's world. The pavements are read from the world only after people have been added
    /// and one frame has run.
    /// </summary>
    public EventTests()
    {
        Layers.Define(0, "Default");
        city.AddPeople(0);
        city.Run();
        pavements = city.World.Single<PavementsReference>().Value;
        graph = pavements.Graph;
    }

    /// <summary>
    /// Somebody else dies <paramref name="ahead"/> metres in front of the pedestrian, or behind if the number is negative.
    /// </summary>
    [Theory]
    [InlineData(4, ActionState.ScaryRunning, true)]
    [InlineData(-4, ActionState.ScaryRunning, false)]
    [InlineData(15, ActionState.MovingToNextTargetPoint, false)]
    public void Pedestrians_run_away_from_a_death(float ahead, ActionState does, bool turnsBack)
    {
        // He starts halfway between the nodes and walks towards the second, so "ahead" is measured
        // on the line from him to that node. With 4 the scare lies between him and his goal and he
        // must turn back to the first node; with -4 it lies behind him and he keeps his goal while
        // running. At 15 m he takes no notice.
        var (person, from, to) = Walker();
        var place = city.World.Read<LocalTransform>(person).Position;
        city.World.System<AreaTriggerSystem>().CreateScaryTrigger(place + Vector3.Normalize(graph[to].Position - place) * ahead);
        // Half a second is enough for the reaction, and twelve more seconds must be enough for the
        // running to end.
        city.Run(13);
        Assert.Equal(does, StateOf(person));
        Assert.Equal(turnsBack ? from : to, city.World.Read<DestinationComponent>(person).DestinationNode);
        city.Run(12 * 25);
        Assert.NotEqual(ActionState.ScaryRunning, StateOf(person));
    }

    [Theory]
    [InlineData(8, false, false)]
    [InlineData(8, true, false)]
    [InlineData(30, false, true)]
    [InlineData(30, true, true)]
    [InlineData(50, false, true)]
    public void A_slow_car_pushes_a_pedestrian_and_a_fast_one_kills_him(float speed, bool framesAreUneven, bool kills)
    {
        // This person is the one the car hits. The street runs along Z and the car comes along X,
        // so it meets him from the side.
        var (person, _, _) = Walker();
        // The second person stands nearby and only sees the accident.
        city.World.CullPoint = city.World.Read<LocalTransform>(person).Position;
        // Walker finds the same street again, since it searches the graph in a fixed order, but
        // returns a different person because it leaves out entities that were there before.
        var (witness, _, _) = Walker();
        var place = city.World.Read<LocalTransform>(person).Position;
        // Nine metres along Z keeps the witness off the car's line, which runs along X.
        city.World.Write<LocalTransform>(witness).Position = place + new Vector3(0, 0, -9);
        var car = new SceneObject("car").Add<CarMarker>();
        // The speed is in km/h, hence the division by 3.6. The step uses the length of the frame
        // that has just run, so the car keeps its speed when frames are uneven: at 30 km/h a frame
        // of 0.08 s moves it by 0.67 m and one of 0.017 s by 0.14 m.
        for (var way = -6f; way < 0; way += speed / 3.6f * city.FrameLength)
        {
            // The car follows the person's line, so that it always hits him.
            car.Transform.Position = city.World.Read<LocalTransform>(person).Position with { X = place.X + way };
            // A yaw of 90 degrees turns the car's front from +Z to +X, the direction in which it
            // moves.
            car.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.PI / 2, 0, 0);
            if (framesAreUneven)
                city.FrameLength = city.FrameLength < 0.05f ? 0.08f : 0.017f;
            city.Run();
        }
        // One more frame runs with the car at its last place, so that the final contact is taken
        // into account before the state is read.
        city.Run();
        Assert.Equal(kills, StateOf(person) == ActionState.Fallen);
        // Not everybody looks around in each frame.
        city.Run(8);
        // The witness must run only if the victim was killed; a push alone must not scare him.
        Assert.Equal(kills, StateOf(witness) == ActionState.ScaryRunning);
        car.Object.DestroyNow();
    }

    [Fact]
    public void A_wounded_pedestrian_staggers_and_runs_away()
    {
        var (person, _, _) = Walker();
        city.Run(25);
        var before = city.World.Read<LocalTransform>(person);
        // The person faces along his own Z axis, so the negated direction makes the hit drive him
        // backwards, against his way.
        var back = -Vector3.Transform(Vector3.UnitZ, before.Rotation);
        city.World.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(person, 0, back, default));
        city.Run(15);
        var place = city.World.Read<LocalTransform>(person).Position;
        // The dot product measures only the part of the movement that goes along the hit. After 15
        // frames he must have been thrown back by 0.2 to 1 m, although he was walking the other
        // way before.
        Assert.InRange(Vector3.Dot(place - before.Position, back), 0.2f, 1);
        Assert.Equal(ActionState.ScaryRunning, StateOf(person));
        // The flinch is stored as a point in time, which must lie within the next second.
        Assert.InRange(city.World.Read<AnimationStateComponent>(person).FlinchesUntil, Time.Now, Time.Now + 1);
        city.Run(50);
        Assert.InRange(Vector3.Distance(city.World.Read<LocalTransform>(person).Position, place), 3, 8);
    }

    /// <summary>
    /// A car stands on the pavement in the way of two people: <paramref name="before"/> metres before their goal, <paramref name="aside"/>
    /// metres to the side and turned by <paramref name="turn"/> degrees. They must pass it without turning to and fro. If <paramref
    /// name="hasNeighbour"/> is set, another car stands beside it.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 90, false)]
    [InlineData(2.5f, 0, 90, false)]
    [InlineData(8, 0, 90, false)]
    [InlineData(8, 0, 0, false)]
    [InlineData(8, 0.8f, 180, false)]
    [InlineData(8, -0.6f, 55, false)]
    [InlineData(8, 0, 90, true)]
    public void Pedestrians_pass_a_car_that_stands_in_their_way(float before, float aside, float turn, bool hasNeighbour)
    {
        // Both people get the same two nodes, so both meet the car on the same way.
        var (first, from, to) = Walker();
        Entity[] people = [first, Walker(from, to).Person];
        var along = Vector3.Normalize(graph[to].Position - graph[from].Position);
        // The vector has a length of one, so the second person starts a metre behind the first.
        city.World.Write<LocalTransform>(people[1]).Position -= along;
        var cars = new List<CarMarker>();
        for (var i = 0; i < (hasNeighbour ? 2 : 1); i++)
        {
            var car = new SceneObject("car").Add<CarMarker>();
            // The arctangent gives the yaw of the street, and the turn is added to it. At 0
            // degrees the car stands lengthwise, at 90 it bars the way.
            car.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(along.X, along.Z) + turn * Angles.ToRadians, 0, 0);
            // With 0 metres before the goal the car stands on the goal itself. The second car is
            // moved 4.7 m along the first one's own forward axis, so at 90 degrees the two form a
            // row across the pavement.
            car.Transform.Position = graph[to].Position - along * before
                + Vector3.Cross(Vector3.UnitY, along) * aside + car.Transform.Forward * (i * 4.7f);
            cars.Add(car);
        }
        var (turned, frames) = (new float[2], new int[2]);
        for (var frame = 0; frame < 40 * 25; frame++)
        {
            // Rotations are stored before the frame, because the turning is summed from frame to
            // frame and would otherwise cancel out when someone turns to and fro.
            var last = Array.ConvertAll(people, person => city.World.Read<LocalTransform>(person).Rotation);
            city.Run();
            for (var i = 0; i < people.Length; i++)
            {
                // Once a person has a new destination he has passed the car, and neither his time
                // nor his turning counts any more.
                if (city.World.Read<DestinationComponent>(people[i]).DestinationNode != to)
                    continue;
                frames[i]++;
                var place = city.World.Read<LocalTransform>(people[i]);
                // The angle between two rotations is twice the arccosine of their dot product:
                // 0.966 gives 30 degrees. The absolute value is needed because a quaternion and
                // its negative are the same rotation, and the minimum because rounding above 1
                // would give NaN.
                turned[i] += 2 * MathF.Acos(MathF.Min(MathF.Abs(Quaternion.Dot(last[i], place.Rotation)), 1)) * Angles.ToDegrees;
                Assert.DoesNotContain(cars, car => IsIn(car, place.Position));
            }
        }
        foreach (var car in cars)
            car.Object.DestroyNow();
        for (var i = 0; i < people.Length; i++)
        {
            // The loop lasts 40 s, so someone who never gets past counts 1000 frames and misses
            // the limit of 750.
            Assert.True(frames[i] < 30 * 25 && turned[i] < 500,
                $"The pedestrian took {frames[i] / 25f:0.0} s and turned by {turned[i]:0} degrees");
            // Having left the goal isn't enough: a person who gave up and turned back would now be
            // heading for the first node.
            Assert.NotEqual(from, city.World.Read<DestinationComponent>(people[i]).DestinationNode);
        }

        // The place is brought into the car's own axes, so that a turned car can be compared as a
        // plain box. Height is ignored, and a place exactly on the edge counts as outside.
        static bool IsIn(CarMarker car, Vector3 place)
        {
            var local = Vector3.Abs(car.Transform.ToLocal(place) - car.Center);
            return local.X < car.Size.X / 2 && local.Z < car.Size.Z / 2;
        }
    }

    /// <summary>A slow car pushes a person against a house.</summary>
    [Fact]
    public void Nobody_is_pushed_through_a_wall()
    {
        PhysicsWorld.RunIn(GameLoop.Current);
        var (person, _, _) = Walker();
        var place = city.World.Read<LocalTransform>(person).Position;
        // The wall is 0.3 m thick and its middle is 2 m from the person, so its near face is at
        // 1.85 m. Its middle is 1.5 m up at a height of 3 m, so it begins at the level of his
        // feet.
        var wall = new SceneObject("wall") { Transform = { Position = place + new Vector3(2, 1.5f, 0) } }.Add<BoxCollider>();
        wall.Size = new Vector3(0.3f, 3, 20);
        var car = new SceneObject("car").Add<CarMarker>();
        car.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.PI / 2, 0, 0);
        var farthest = 0f;
        // At 0.08 m a frame the car does 2 m/s and ends a metre beyond the place where the person
        // stood.
        for (var way = -6f; way < 1; way += 0.08f)
        {
            car.Transform.Position = city.World.Read<LocalTransform>(person).Position with { X = place.X + way };
            city.Run();
            farthest = MathF.Max(farthest, city.World.Read<LocalTransform>(person).Position.X - place.X);
        }
        car.Object.DestroyNow();
        wall.Object.DestroyNow();
        // The lower limit proves that he was pushed at all, the upper one that his position never
        // passed the near face of the wall.
        Assert.InRange(farthest, 0.5f, 1.85f);
    }

    /// <summary>A player who walks into a standing person gets past, but pushes nobody onto the road at a crosswalk.</summary>
    [Theory]
    [InlineData(ActionState.Talking)]
    [InlineData(ActionState.Waiting)]
    [InlineData(ActionState.WaitForGreenLight)]
    public void A_standing_pedestrian_steps_out_of_the_players_way(ActionState state)
    {
        // Takes the first connected pair of nodes that the graph marks as a crossing.
        var crosswalk = Enumerable.Range(0, graph.Count).SelectMany(from => graph.GetConnected(from).ToArray().Select(to => (from, to)))
            .First(way => graph.IsCrossing(way.from, way.to));
        var (person, from, to) = state == ActionState.WaitForGreenLight ? Walker(crosswalk.from, crosswalk.to) : Walker();
        // Walker puts people halfway between two nodes, which on a crosswalk is the middle of the
        // road. Someone who waits for the light belongs at its near end.
        if (state == ActionState.WaitForGreenLight)
            city.World.Write<LocalTransform>(person).Position = graph[from].Position;
        city.World.System<PedestrianNodeSystem>().Enabled = false;
        city.World.Write<StateComponent>(person) = new StateComponent(state);
        // Four seconds pass before the place is taken, so that it is where he stands in this
        // state.
        city.Run(100);
        var place = city.World.Read<LocalTransform>(person).Position;
        var way = Vector3.Normalize(graph[to].Position - graph[from].Position);
        var player = city.World.Create();
        city.World.Add(player, new NpcTypeComponent(NpcType.Player));
        city.World.Add(player, new LocalTransform(place, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0)));
        var nearest = float.MaxValue;
        // The player walks straight through the person's place, from a metre before it to a metre
        // beyond, at 1 m/s.
        for (var before = 1f; before > -1; before -= 0.04f)
        {
            city.World.Write<LocalTransform>(player).Position = place - way * before;
            city.Run();
            // The distance is taken to the place the player was put at, not to what the simulation
            // may have made of it.
            nearest = MathF.Min(nearest, Vector3.Distance(city.World.Read<LocalTransform>(person).Position, place - way * before));
        }
        Assert.InRange(nearest, 0.5f, 0.9f);
        if (state != ActionState.WaitForGreenLight)
            return;
        // The player now keeps half a metre behind the person and pushes him towards the road for
        // 60 frames.
        for (var frame = 0; frame < 60; frame++)
        {
            city.World.Write<LocalTransform>(player).Position = city.World.Read<LocalTransform>(person).Position - way * 0.5f;
            city.Run();
        }
        // Measured along the crosswalk, he may go at most 0.4 m past its first node but up to a
        // metre back.
        Assert.InRange(Vector3.Dot(city.World.Read<LocalTransform>(person).Position - graph[from].Position, way), -1, 0.4f);
    }

    /// <summary>The seat is taken or wet, the stop is closed, or the car has driven off. The person goes on along the pavement.</summary>
    [Theory]
    [InlineData(PedestrianNodeType.Sit)]
    [InlineData(PedestrianNodeType.Sit, true)]
    [InlineData(PedestrianNodeType.PublicStop)]
    [InlineData(PedestrianNodeType.CarParking)]
    public void A_pedestrian_whose_place_is_taken_walks_on(PedestrianNodeType type, bool rains = false)
    {
        // The comparison with zero is evaluated first, so the rainy case takes a seat without a
        // traffic node and the others take a place that has one.
        var node = Enumerable.Range(0, graph.Count).First(node => graph[node].Type == type && graph[node].TrafficNode <= 0 == rains);
        // The place is opened first, so that it is only what happens next that keeps him from
        // using it.
        pavements.Open(node, true);
        var (person, from, _) = Walker(graph.GetConnected(node)[0], node);
        // Rain leaves the seat unoccupied, which the check of IsFree below relies on. A parking
        // place matches none of these branches.
        if (rains)
            Graphics.Daylight = Daylight.Noon with { Wetness = 1 };
        else if (type == PedestrianNodeType.Sit)
            Assert.True(pavements.TryEnter(node));
        else if (type == PedestrianNodeType.PublicStop)
            pavements.Open(node, false);
        city.Run(2);
        var next = city.World.Read<DestinationComponent>(person).DestinationNode;
        Assert.Equal((PedestrianNodeType.Default, ActionState.MovingToNextTargetPoint), (graph[next].Type, StateOf(person)));
        Assert.Contains(next, graph.GetConnected(from).ToArray());
        Assert.Equal(rains, pavements.IsFree(node));
        // The daylight is static and would outlast this city.
        Graphics.Daylight = Daylight.Noon;
    }

    [Fact]
    public void Traffic_can_be_stopped_while_pedestrians_go_on()
    {
        var (person, _, _) = Walker();
        var place = city.World.Single<RoadMap>().Places[0];
        var car = city.Put(place.Path, place.Progress);
        // The switch is tried both ways on the same car. While traffic is off, the car must not
        // move at all, yet the pedestrian has to cover 1 to 4 m in two seconds both times.
        foreach (var drives in new[] { false, true })
        {
            city.Simulation.SetTrafficActive(drives);
            var before = (PlaceOf(person), PlaceOf(car));
            city.Run(50);
            Assert.InRange(Vector3.Distance(before.Item1, PlaceOf(person)), 1, 4);
            Assert.Equal(drives, Vector3.Distance(before.Item2, PlaceOf(car)) > 0);
        }

        Vector3 PlaceOf(Entity entity) => city.World.Read<LocalTransform>(entity).Position;
    }

    public void Dispose() => city.Dispose();

    ActionState StateOf(Entity person) => city.World.Read<StateComponent>(person).ActionState;

    /// <summary>Adds a person in the middle of an empty street that leads north.</summary>
    (Entity Person, int From, int To) Walker()
    {
        // The map must contain such a street, as the loop has no bound of its own. The difference
        // in Z is absolute, so the way may lead along the axis in either direction.
        for (var from = 0; ; from++)
            foreach (var to in graph.GetConnected(from))
                if (graph[from].Type == PedestrianNodeType.Default
                    && graph[to].Type == PedestrianNodeType.Default && !graph.IsCrossing(from, to)
                    && MathF.Abs(graph[from].Position.Z - graph[to].Position.Z) > 20)
                    return Walker(from, to);
    }

    (Entity Person, int From, int To) Walker(int from, int to)
    {
        // The new person is found by comparison: whoever has a state after the spawn but isn't in
        // this set must be him.
        var known = new HashSet<Entity>();
        var people = city.World.Query().All<StateComponent>();
        foreach (var rows in people)
            known.UnionWith(rows.Entities.ToArray());
        city.World.System<PedestrianSpawnerSystem>().LetOut(from, (graph[from].Position + graph[to].Position) / 2);
        // The query is read again only after a frame, in which the spawner's newcomer appears.
        city.Run();
        foreach (var rows in people)
            foreach (var i in rows)
                if (!known.Contains(rows.Entities[i]))
                {
                    // Whatever destination he got is replaced, so that the caller knows both ends
                    // of his way.
                    city.World.Write<DestinationComponent>(rows.Entities[i]) = new DestinationComponent
                        { PreviousDestinationNode = from, DestinationNode = to, Value = pavements.PointAt(to, from, city.World.Random) };
                    return (rows.Entities[i], from, to);
                }
        throw new InvalidOperationException("No pedestrian appeared.");
    }
}
