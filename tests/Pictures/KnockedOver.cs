/*
 * Compares a street at night before and after a car drives into its props. Build starts physics,
 * then waits for the pools and effects, and only then sets up the simulation, the map of props and
 * the fallen things. Take keeps a first picture, launches a car with a rigid body and puts both
 * pictures below each other.
 */
using CitySim.Core;
using CitySim.Props;
using Engine.Assets;
using Engine.Entities;
using Engine.Physics;
using PicturesTests.Walking;
using Veyra.World.City;

namespace PicturesTests;

/// <summary>
/// A car knocks over a lamp and a hydrant at night: the street is dark where the lamp stood, and water spouts from the hydrant's foot.
/// </summary>
public class KnockedOver : CityPicture
{
    protected override int Tolerated => 100;

    readonly EntityWorld world = new(typeof(PropMap).Assembly);

    protected override Daylight Light => Daylight.Night;

    protected override (Vector3, Vector3) View => (new Vector3(271, 2.6f, 120.6f), new Vector3(273.8f, 1.8f, 112));

    protected override void Build()
    {
        base.Build();
        PhysicsWorld.RunIn(GameLoop.Current);
        TestGround.WaitFor(Task.WhenAll(ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        _ = new SimulationLoop(world);
        world.Add(world.Create(), new PropMap(AssetStore.Default.LoadNow(PropCatalogue.Path).Get<PropCatalogue>()!.Kinds));
        new FallenThings().Begin();
    }

    protected override Picture Take()
    {
        Stage.Pass(0.5f);
        var before = Graphics.Read();
        // The car is made inactive, so that mass, collider, marker, mesh and pose are all set
        // before it takes part. Its velocity follows once it is active.
        var car = new SceneObject("car", active: false) { Layer = Layers.Find("Car") }.Add<RigidBody>();
        (car.Mass, car.CenterOfMass) = (1300, new Vector3(0, 0.5f, 0));
        var box = car.Object.Add<BoxCollider>();
        (box.Size, box.Center) = (new(1.8f, 1.1f, 4.2f), new(0, 0.8f, 0));
        car.Object.Add<CarMarker>();
        car.Object.Add<MeshRenderer>().Mesh = AssetStore.Default.LoadNow("City/Cars/Saloon.1.asset").Get<Mesh>();
        var way = Vector3.Normalize(new Vector3(-0.08f, 0, 1));
        // The yaw is taken from the way, so the nose points where the car goes: atan2(-0.08, 1) is
        // about -4.6 degrees.
        car.Transform.SetPose(new Vector3(274.6f, 0.2f, 106), Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0));
        car.Object.IsActive = true;
        car.Velocity = way * 11;
        Stage.Pass(4);
        return Sheet.Of([before.Resized(640, 360), Graphics.Read().Resized(640, 360)], 1);
    }
}
