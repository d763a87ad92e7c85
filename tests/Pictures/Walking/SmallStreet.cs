/*
 * Builds a world of pedestrians on one straight pavement and runs it in the game loop. The
 * constructor bakes the road, starts traffic and crowd, takes one step and then lists the people
 * who have appeared. Tests address them by their index in People: Of gives access to a component,
 * and Put sets a person's whole state at once.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Roads;
using CitySim.Roads.Baking;
using CitySim.Roads.Records;
using CitySim.Traffic;
using Engine.Animation;
using Engine.Assets;
using Engine.Entities;
using Engine.Physics;

namespace PicturesTests.Walking;

/// <summary>A long pavement along z on flat ground, with people who live there as in the city.</summary>
sealed class SmallStreet
{
    /// <summary>
    /// Half the length: the pavement runs from z = -200 to 200.
    /// </summary>
    const int Length = 200;

    internal SmallStreet(int people)
    {
        var store = AssetStore.Open("street", new ContentFolder(PictureTest.BuildContent()));
        // The layers have to be defined before the ground is made, since Box looks its layer up by
        // name.
        store.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        Catalogue = store.LoadNow(CrowdCatalogue.Path).Get<CrowdCatalogue>()!;
        var loop = GameLoop.Current;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        // The box is 1 high with its centre at -0.5, so its top lies at y = 0, the height of the
        // pavement's nodes.
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(400, 1, 400), 0xCFC4B2);
        World = DefaultWorldUtils.CreateWorld();
        RoadBaker.Bake(Pavement(), World, static fault => throw new InvalidDataException(fault));
        // Both settings are in place before the initializers run. No cars are wanted, and nobody
        // stops to talk. The number of people is passed as a minimum, so take the actual count
        // from People.
        World.SetConfig(new TrafficCarSpawnerConfig { PreferableCount = 0 });
        World.SetConfig(new PedestrianSpawnerConfig { MinPedestrianCount = people, TalkingPedestrianSpawnChance = 0 });
        TrafficInitializer.Initialize(World, new RoadMap(World.Single<PathGraphReference>().Graph), []);
        PedestrianInitializer.Initialize(World, Catalogue);
        // The movement and the drawing share this one object, so what is drawn comes from the
        // poses that the movement uses.
        var poses = new CrowdPoses(Catalogue);
        World.System<PedestrianMovementSystem>().Poses = poses;
        World.System<PedestrianDeathSystem>().Bodies = World.AddSystem<PersonBodySystem, FrameEndGroup>();
        World.AddSystem<PedestrianDrawSystem, PresentationGroup>().Drawn = new DrawnPeople(poses);
        _ = new SimulationLoop(World);
        Stage.Step();
        // The list is taken once, after the first step. Later arrivals aren't in it, and the
        // indexes stay the same.
        People = [.. Everybody()];
    }

    internal EntityWorld World { get; }

    internal CrowdCatalogue Catalogue { get; }

    internal Entity[] People { get; }

    /// <summary>
    /// Returns a reference, so an assignment to the result changes the component in the world.
    /// </summary>
    internal ref T Of<T>(int person) where T : struct, IComponent => ref World.Write<T>(People[person]);

    /// <summary>Puts a person at a place, with a goal, an action and a look.</summary>
    internal void Put(int person, Vector3 place, Vector3 goal, ActionState state, PedestrianSkinComponent skin)
    {
        // The angle is measured from +z towards +x, and the height is ignored: a way of (1, 0, 0)
        // gives 90 degrees. The rotation takes it in radians, the heading in degrees.
        var way = goal - place;
        Of<LocalTransform>(person) = new LocalTransform(place, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0));
        ref var destination = ref Of<DestinationComponent>(person);
        destination.Value = goal;
        destination.Heading = MathF.Atan2(way.X, way.Z) * Angles.ToDegrees;
        Of<StateComponent>(person) = new StateComponent(state);
        Of<PedestrianSkinComponent>(person) = skin;
        Of<PedestrianMovementSettings>(person) = new PedestrianMovementSettings { WalkingValue = 1.4f, RunningValue = 3 };
        Of<AnimationStateComponent>(person) = new AnimationStateComponent { Change = 1 };
    }

    /// <summary>
    /// Finds people by their StateComponent. The order of the query becomes their numbering.
    /// </summary>
    IEnumerable<Entity> Everybody()
    {
        var found = new List<Entity>();
        foreach (var rows in World.Query().All<StateComponent>())
            foreach (var i in rows)
                found.Add(rows.Entities[i]);
        return found;
    }

    static RoadNetwork Pavement()
    {
        var network = new RoadNetwork();
        for (var z = -Length; z <= Length; z += 20)
        {
            var node = new PedestrianNode(network.NewId(), new Vector3(0, 0, z), PedestrianNodeType.Default);
            // Links each node with the one before it in both directions, so people can walk either
            // way. The new node joins the list only afterwards, so [^1] is still its predecessor:
            // the node at z = -180 is linked with that at -200. This makes 21 nodes.
            if (network.PedestrianNodes.Count > 0)
            {
                node.Connections.Add(network.PedestrianNodes[^1].Id);
                network.PedestrianNodes[^1].Connections.Add(node.Id);
            }
            network.PedestrianNodes.Add(node);
        }
        return network;
    }
}
