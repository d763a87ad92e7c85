using System.Numerics;
using CitySim.Core;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using Engine;
using Engine.Animation;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Tests the connection between the city's simulation and the scene around the player.</summary>
public class NearPlayerTests
{
    /// <summary>The player's car stands at 0 and faces +z. The camera is behind and above it.</summary>
    [Theory]
    [InlineData(0, -8, true)]
    [InlineData(0, -14, false)]
    [InlineData(3.2f, -3, false)]
    [InlineData(0, 8, false)]
    public void A_bus_that_would_block_the_drivers_view_is_hidden(float aside, float along, bool isLeftOut)
    {
        var bus = new CarKind { Center = new Vector3(0, 1.6f, 0), Size = new Vector3(2.5f, 3.2f, 9) };
        var eye = new Vector3(0, 2.8f, -6.2f);
        var view = new ClearView(eye, (new Vector3(0, 1, 0) - eye) * ClearView.Share);
        Assert.Equal(isLeftOut, view.IsBlockedBy(bus, new Vector3(aside, 0, along), Quaternion.Identity));
    }

    [Fact]
    public void Cars_near_the_player_are_solid()
    {
        using var city = new DrivenCity(1024, 300);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run(100);
        var world = city.World;
        var busiest = city.Busiest(40);
        var (met, missed) = (0, 0);
        for (var i = 0; i < 300; i++)
        {
            world.CullPoint = busiest + new Vector3(i * 0.3f, 0, 0);
            var center = world.CullPoint;
            city.Run();
            foreach (var rows in city.Cars)
                foreach (var row in rows)
                {
                    var place = rows.Read<LocalTransform>()[row].Position;
                    var body = PhysicsWorld.Ray(place + new Vector3(0, 9, 0), -Vector3.UnitY, out var hit, 9)
                        ? hit.Collider.Object.Get<CityBody>() : null;
                    if (Vector3.Distance(place, center) < 41 && body?.Owner == rows.Entities[row])
                        met++;
                    else if (Vector3.Distance(place, center) is < 41 or > 52 && (body != null || Vector3.Distance(place, center) < 41))
                        missed++;
                }
        }
        Assert.True(met > 300, $"Only {met} solid cars were found.");
        Assert.Equal(0, missed);
    }

    [Fact]
    public void The_traffic_knows_a_walking_person_until_he_is_removed()
    {
        using var city = new DrivenCity(1024, 1);
        var people = city.World.Query().All<NpcTypeComponent>();
        var person = new SceneObject("person").Add<RuntimeEntityAuthoring>();
        for (var x = 1; x < 4; x++)
        {
            person.Transform.Position = new Vector3(x, 0, 0);
            city.Run();
            Assert.Equal(1, people.Count);
            Assert.Equal(person.Transform.Position, city.World.Read<LocalTransform>(person.Entity).Position);
        }
        person.Object.DestroyNow();
        Assert.Equal(0, people.Count);
    }

    /// <summary>
    /// The player's vehicle drives ahead in the same lane at <paramref name="speed"/> m/s; at 0 it stands across the lane. If there are two
    /// lanes, the car behind it must drive round it.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(20 / 3.6f, false)]
    [InlineData(0, true)]
    public void Cars_do_not_hit_a_vehicle_of_a_player(float speed, bool hasTwoLanes)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var world = city.World;
        var roads = world.Single<RoadMap>();
        var place = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 75 and < 90 && place.Progress < 15
            && !city.Graph.GetParallelPaths(place.Path).IsEmpty == hasTwoLanes
            && roads.Distances.Of(city.Graph.GetConnectedPaths(place.Path)[0])[^1] > 5);
        var car = city.Put(place.Path, place.Progress);
        world.Write<SpeedComponent>(car).Value = 14;
        var box = new SceneObject("box") { Transform = { Position = place.Position + place.Direction * 25 } };
        box.Transform.Rotation =
            Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z) + (speed == 0 ? 1.57f : 0), 0, 0);
        (box.Add<BoxCollider>().Center, box.Get<BoxCollider>()!.Size) = (new Vector3(0, 0.7f, 0), new Vector3(1.8f, 1.4f, 4.4f));
        var body = box.Add<RigidBody>();
        body.IsKinematic = true;
        box.Add<CarMarker>();
        var half = 2.2f + (speed == 0 ? 0.9f : 2.2f);
        var (least, overlap) = (100f, 0f);
        for (var i = 0; i < 130; i++)
        {
            body.MoveTo(place.Position + place.Direction * (25 + speed * DrivenCity.Step * i), box.Transform.Rotation);
            city.Run();
            least = MathF.Min(least, Vector3.Distance(world.Read<LocalTransform>(car).Position, box.Transform.Position) - half);
            overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(world, car),
                (default, box.Transform.Position, box.Transform.Forward, new Vector3(0.9f, 0.7f, 2.2f))));
        }
        Assert.Equal(0, overlap);
        if (hasTwoLanes)
        {
            box.DestroyNow();
            Assert.InRange(world.Read<SpeedComponent>(car).Value, 4, 20);
            return;
        }
        Assert.InRange(least, 0.8f, 12);
        Assert.InRange(world.Read<SpeedComponent>(car).Value, speed - 1, speed + 1);
        box.DestroyNow();
        city.Run(100);
        Assert.InRange(world.Read<SpeedComponent>(car).Value, 6, 20);
    }

    /// <summary>A player has left the car just before a crossroad, facing the traffic, and a bus has to get past it.</summary>
    [Fact]
    public void A_bus_gets_past_a_vehicle_that_was_left_before_a_crossroad()
    {
        using var city = new DrivenCity(1024, 0);
        city.World.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = 1e9f, LongestWait = 1e9f });
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var roads = city.World.Single<RoadMap>();
        var path = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 70 and < 90
            && city.Graph.GetParallelPaths(place.Path).IsEmpty
            && city.Graph.GetPathData(city.Graph.GetConnectedPaths(place.Path)[0]) is { EntersCrossroad: true, Light: < 0 }).Path;
        var line = roads.Distances.Of(path)[^1];
        city.World.CullPoint = roads.PlaceAt(path, line).Position;
        var player = city.PutPlayer(path, line - 4, turn: 180);
        var bus = city.Put(path, line - 40, city.Graph.GetConnectedPaths(path)[0], model: 3);
        city.Run(600);
        Assert.NotEqual(path, city.World.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex);
        player.Object.DestroyNow();
    }

    /// <summary>
    /// A person, a car or a crate is on the road, <paramref name="aside"/> metres to the right of the lane's middle. Three cars come up
    /// from behind, and others from ahead. Only cars with simulated wheels notice things that lie on the ground.
    /// </summary>
    [Theory]
    [InlineData(0, "person", 1)]
    [InlineData(0.8f, "person", 1)]
    [InlineData(-0.8f, "person", 2)]
    [InlineData(1.3f, "lying", 1)]
    [InlineData(0, "lying", 1)]
    [InlineData(-1, "lying", 2)]
    [InlineData(0, "car", 1)]
    [InlineData(0, "car", 2)]
    [InlineData(-1.9f, "car across", 1)]
    [InlineData(0.5f, "car across", 1)]
    [InlineData(-1.9f, "car across", 2)]
    [InlineData(0.3f, "crate", 1)]
    [InlineData(0, "crate", 2)]
    public void Drivers_go_round_people_and_things_in_the_road(float aside, string kind, int lanes)
    {
        using var city = new DrivenCity(1024, 0);
        if (kind == "crate")
            city.PaveAll();
        else
            PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var world = city.World;
        var roads = world.Single<RoadMap>();
        var place = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 75 and < 90 && place.Progress < 15
            && city.Graph.GetParallelPaths(place.Path).Length == lanes - 1);
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        var there = place.Position + place.Direction * 25 + right * aside;
        world.CullPoint = there;
        var body = new SceneObject(kind) { Transform = { Position = there } };
        var half = kind switch
        {
            "person" => new Vector3(0.2f, 1, 0.2f), "lying" => new Vector3(0.9f, 0.2f, 0.2f),
            "car" or "car across" => new Vector3(0.9f, 0.7f, 2.2f), _ => new Vector3(0.6f),
        };
        if (kind != "person")
            body.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(
                MathF.Atan2(place.Direction.X, place.Direction.Z) + (kind == "car across" ? MathF.PI / 2 : 0), 0, 0);
        if (kind is "person" or "lying")
            body.Add<RuntimeEntityAuthoring>();
        else
        {
            (body.Add<BoxCollider>().Center, body.Get<BoxCollider>()!.Size) = (new Vector3(0, half.Y, 0), half * 2);
            body.Add<RigidBody>().IsKinematic = kind != "crate";
            if (kind != "crate")
                body.Add<CarMarker>();
        }
        if (kind == "lying")
        {
            new SceneObject("Hips", body.Transform);
            new SceneObject("Head", body.Transform).Transform.LocalPosition = new Vector3(0.7f, 0, 0);
            body.Get<RuntimeEntityAuthoring>()!.Body = new BodyBones(body.Transform);
        }
        var cars = Enumerable.Range(0, 3).Select(i => city.Put(place.Path, 16 - i * 7)).ToList();
        var (frame, overlap) = (0, -1f);
        for (; frame < 1500 && cars.Exists(car => world.Exists(car) && !IsBeyond(car)); frame++)
        {
            city.Run();
            foreach (var car in cars)
                overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(world, car),
                    (default, there, body.Transform.Forward, half)));
        }
        body.DestroyNow();
        Assert.InRange(overlap, -1, 0);
        Assert.InRange(frame * DrivenCity.Step, 5, 40);

        bool IsBeyond(Entity car) => Vector3.Dot(world.Read<LocalTransform>(car).Position - there, place.Direction) > 5;
    }

    /// <summary>
    /// The obstacle reaches from kerb to kerb, so that no car can pass. The player has stopped behind the car that waits there, which
    /// mustn't reverse into them.
    /// </summary>
    [Fact]
    public void A_vehicle_that_blocks_a_whole_road_is_towed_away()
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var roads = city.World.Single<RoadMap>();
        var place = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 75 and < 90 && place.Progress > 40
            && city.Graph.GetParallelPaths(place.Path).IsEmpty);
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        var box = new SceneObject("lorry") { Transform = { Position = place.Position - right * 1.9f } };
        box.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(right.X, right.Z), 0, 0);
        box.Add<BoxCollider>().Size = new Vector3(2, 3, 12);
        box.Add<RigidBody>().IsKinematic = true;
        var marker = box.Add<CarMarker>();
        marker.Size = new Vector3(2, 3, 12);
        LocalTransform? towed = null;
        MetrovaEvent.Subscribe(CityEvents.VehicleTowed, (_, to) => towed = to);
        city.World.CullPoint = place.Position + place.Direction * 30;
        var car = city.Put(place.Path, 10);
        while (city.World.Read<TrafficPathComponent>(car).Progress < 15 || city.World.Read<SpeedComponent>(car).Value > 0)
            city.Run();
        var player = city.PutPlayer(place.Path, city.World.Read<TrafficPathComponent>(car).Progress - 4.4f - 1);
        var overlap = -1f;
        for (var frame = 0; frame < 1500 && towed == null; frame++)
        {
            city.Run();
            overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(city.World, car),
                (default, player.Position, player.Forward, new Vector3(0.9f, 0.7f, 2.2f))));
        }
        player.Object.DestroyNow();
        Assert.InRange(overlap, -1.1f, 0);
        Assert.InRange(Vector3.Distance(towed!.Value.Position, place.Position), 4, 50);
        box.Transform.SetPose(towed.Value.Position, towed.Value.Rotation);
        city.Run(300);
        Assert.InRange(Vector3.Dot(city.World.Read<LocalTransform>(car).Position - place.Position, place.Direction), 5, 200);
        box.DestroyNow();
        MetrovaEvent.Clear();
    }

    /// <summary>
    /// The doors of the parked car have a trigger area that reaches into the lane. Drivers must ignore it. If the car itself leaves little
    /// room, they pass it slowly.
    /// </summary>
    [Theory]
    [InlineData(3.2f, 9, 16)]
    [InlineData(2.3f, 4, 6)]
    public void A_car_parked_at_the_kerb_blocks_nobody(float aside, float slowest, float fastest)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var roads = city.World.Single<RoadMap>();
        var place = roads.Places.First(place => roads.Distances.Of(place.Path)[^1] is > 75 and < 90 && place.Progress < 15
            && city.Graph.GetParallelPaths(place.Path).IsEmpty);
        var car = city.Put(place.Path, place.Progress);
        var there = roads.Places.First(other => other.Path == place.Path && other.Progress > place.Progress + 20);
        var right = new Vector3(there.Direction.Z, 0, -there.Direction.X);
        var box = new SceneObject("parked") { Transform = { Position = there.Position + right * aside } };
        box.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(there.Direction.X, there.Direction.Z), 0, 0);
        box.Add<BoxCollider>().Size = new Vector3(1.8f, 1.4f, 4.4f);
        var reach = new SceneObject("reach", box.Transform).Add<BoxCollider>();
        (reach.IsTrigger, reach.Size) = (true, new Vector3(4.8f, 2.4f, 7.4f));
        box.Add<RigidBody>().IsKinematic = true;
        box.Add<CarMarker>();
        for (var frame = 0; frame < 200 && Vector3.Dot(city.World.Read<LocalTransform>(car).Position - there.Position, there.Direction) < 0;
            frame++)
            city.Run();
        box.DestroyNow();
        Assert.InRange(city.World.Read<SpeedComponent>(car).Value, slowest, fastest);
    }

    /// <summary>The car is hit at 36 km/h on its side, in front of the front axle.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_that_is_hit_slides_and_returns_to_its_lane(bool hasWheels)
    {
        using var city = new DrivenCity(1024, 0);
        if (hasWheels)
            city.PaveAll();
        else
            PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var world = city.World;
        var place = world.Single<RoadMap>()
            .Places.First(place => city.Graph.GetPathData(place.Path).PathLength > 75 && place.Progress < 15);
        var car = city.Put(place.Path, place.Progress);
        world.CullPoint = place.Position;
        city.Run(3);
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        var start = world.Read<LocalTransform>(car).Position;
        var other = new SceneObject("other") { Transform = { Position = start + right * 4 + place.Direction + new Vector3(0, 0.8f, 0) } };
        other.Add<BoxCollider>().Size = new Vector3(1.8f, 0.8f, 1.8f);
        var body = other.Add<RigidBody>();
        (body.Mass, body.UsesGravity, body.Velocity) = (1300, false, right * -10);
        city.Run(25);
        other.DestroyNow();
        var hit = world.Read<LocalTransform>(car);
        Assert.InRange(Vector3.Dot(start - hit.Position, right), 0.5f, 4);
        Assert.InRange(Vector3.Dot(Vector3.Transform(Vector3.UnitZ, hit.Rotation), place.Direction), 0, 0.995f);
        city.Run(400);
        Assert.True(Vector3.Distance(hit.Position, world.Read<LocalTransform>(car).Position) > 20);
        Assert.False(world.IsOn<CitySim.Traffic.Avoidance.TrafficOutOfPathTag>(car));
    }

    /// <summary>The car stands on the pavement, with a post between it and its lane.</summary>
    [Theory]
    [InlineData(4, 2)]
    [InlineData(3, 0)]
    public void A_driver_who_is_stopped_by_a_post_backs_up_and_returns_to_his_lane(float ahead, float left)
    {
        using var city = new DrivenCity(1024, 0);
        city.PaveAll();
        city.Run();
        var world = city.World;
        var place = world.Single<RoadMap>()
            .Places.First(place => city.Graph.GetPathData(place.Path).PathLength > 75 && place.Progress < 15);
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        var car = city.Put(place.Path, place.Progress);
        city.Move(car, place.Position + right * 4, MathF.Atan2(place.Direction.X, place.Direction.Z));
        world.CullPoint = place.Position;
        var post = new SceneObject("post") { Transform = { Position = place.Position + right * (4 - left) + place.Direction * ahead } };
        post.Add<BoxCollider>().Size = new Vector3(0.4f, 8, 0.4f);
        var frames = 0;
        for (; frames < 1500 && Vector3.Dot(world.Read<LocalTransform>(car).Position - place.Position, place.Direction) < 20; frames++)
            city.Run();
        post.DestroyNow();
        Assert.InRange(frames * DrivenCity.Step, 8, 40);
        Assert.InRange(MathF.Abs(Vector3.Dot(world.Read<LocalTransform>(car).Position - place.Position, right)), 0, 0.7f);
    }
}
