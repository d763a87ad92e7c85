/*
 * Tests how people of the simulated crowd are given bodies of their own and returned to the crowd.
 * Each test opens a small street, puts people on it, lets frames pass and then compares pictures,
 * positions or components. PersonBodySystem lends and takes back the bodies, and GPUSkinTag is on
 * a person only while no body is lent. Open sets up the stage and a main camera, which the tests
 * move for a closer look or turn away.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Bodies;
using CitySim.Damage;
using Engine.Entities;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class LentBodies
{
    /// <summary>Number of pixels that may differ at the edges of a person who fills a tenth of the picture.</summary>
    const int FewPixels = 60;

    /// <summary>
    /// The person is drawn by the crowd, then by a body of its own, then by the crowd again, and must look the same each time.
    /// </summary>
    [Theory]
    [InlineData(ActionState.MovingToNextTargetPoint)]
    [InlineData(ActionState.ScaryRunning)]
    [InlineData(ActionState.Sitting)]
    [InlineData(ActionState.Talking)]
    public void A_pedestrian_with_a_new_body_keeps_pose_and_clothes(ActionState state)
    {
        var street = Open(1);
        var bodies = street.World.System<PersonBodySystem>();
        street.Put(0, Vector3.Zero, new Vector3(0, 0, 30), state, new PedestrianSkinComponent { Figure = 1, Outfit = 3, FirstColor = 70 });
        for (var frame = 0; frame < 47; frame++)
            Stage.Step();
        var place = street.Of<LocalTransform>(0).Position;
        Camera.Main!.Transform.Position = place + new Vector3(2.2f, 1.4f, 2);
        Camera.Main.Transform.LookAt(place + new Vector3(0, 0.9f, 0));
        // A step of no time draws the new view without moving the person on. The same is done
        // after each exchange of bodies, so both pictures show one moment and may differ only by
        // the exchange.
        Stage.Step(0);
        var before = Graphics.Read();
        bodies.Lend(street.People[0]);
        Stage.Step(0);
        Assert.False(street.World.IsOn<GPUSkinTag>(street.People[0]));
        AssertAlike(before, Graphics.Read());
        // The body moves on for a while, so the return to the crowd is tested in another pose than
        // the loan.
        for (var frame = 0; frame < 5; frame++)
            Stage.Step();
        before = Graphics.Read();
        bodies.GiveBack(street.People[0]);
        Stage.Step(0);
        AssertAlike(before, Graphics.Read());
    }

    /// <summary>The game's own model accompanies the person: beside the crowd's model, or instead of it.</summary>
    [Theory]
    [InlineData(NpcRigType.HybridShapeGPU, true)]
    [InlineData(NpcRigType.ExternalRigHybrid, false)]
    public void A_near_pedestrian_gets_the_games_own_model(NpcRigType rig, bool isDrawn)
    {
        var street = Open(1);
        street.Put(0, Vector3.Zero, new Vector3(0, 0, 30), ActionState.Talking, default);
        Stage.Run(0.5f);
        var before = Graphics.Read();
        var thing = new SceneObject("thing");
        street.World.SetConfig(new PedestrianSettingsConfig { RigType = rig });
        street.World.AddSystem<PersonShapeSystem, FrameEndGroup>().MakeShape = () => thing;
        Stage.Step(0);
        // The thing has no mesh and adds nothing to the picture. If the crowd's model stays, the
        // picture is nearly unchanged; if it is replaced, the person vanishes and more than 60
        // pixels differ.
        Assert.Equal(isDrawn, Difference(before, Graphics.Read()) <= FewPixels);
        street.Of<LocalTransform>(0).Position = new Vector3(1, 0, 2);
        Stage.Step(0);
        Assert.Equal(new Vector3(1, 0, 2), thing.Transform.Position);
        // Far from the camera the model is no longer needed. It is not destroyed but put deep
        // below the ground, which the last check looks for.
        street.Of<LocalTransform>(0).Position = new Vector3(0, 0, 90);
        Stage.Step(0);
        Assert.True(thing.Transform.Position.Y < -100);
    }

    /// <summary>A foot doesn't move from the moment it is flat until it leaves the ground, at any size and speed of the person.</summary>
    [Theory]
    [InlineData(ActionState.MovingToNextTargetPoint, 1.3f, 1.05f, 0.8f)]
    [InlineData(ActionState.MovingToNextTargetPoint, 1.5f, 0.94f, 0.8f)]
    [InlineData(ActionState.ScaryRunning, 3.2f, 1, 0.33f)]
    public void The_feet_of_pedestrians_do_not_slide(ActionState state, float pace, float size, float share)
    {
        var street = Open(1);
        street.Put(0, Vector3.Zero, new Vector3(0, 0, 60), state, default);
        street.Of<LocalTransform>(0).Scale = size;
        // Of returns a reference, so this assignment changes the component in the world. Both
        // paces are equal, so the given one holds whether the person walks or runs.
        street.Of<PedestrianMovementSettings>(0) = new PedestrianMovementSettings { WalkingValue = pace, RunningValue = pace };
        var body = street.World.System<PersonBodySystem>().Lend(street.People[0]);
        Transform[] feet = [body.Transform.FindDeep("LeftToes")!, body.Transform.FindDeep("RightToes")!];
        // The first second is not counted, so that the person is already in stride when the
        // measurement begins.
        Stage.Run(1);
        var (frames, standing) = (120, 0);
        for (var frame = 0; frame < frames; frame++)
        {
            var before = Array.ConvertAll(feet, static foot => foot.Position);
            Stage.Step();
            // A foot counts as standing if it moved less than 4 mm in the frame. One standing foot
            // is enough, as the other swings forward meanwhile.
            if (feet.Index().Any(foot => Vector3.Distance(foot.Item.Position, before[foot.Index]) < 0.004f))
                standing++;
        }
        // Walking needs more than 96 of the 120 frames. Running needs only 40, since both feet are
        // off the ground for part of each stride.
        Assert.True(standing > frames * share, $"In {standing} of {frames} frames a foot stood still.");
    }

    /// <summary>
    /// Both calls report whether they changed anything, so a second removal or a second return
    /// gives false. While the person is out, the simulation leaves the position alone; on return it
    /// takes over the place of the body, and the person walks on from there.
    /// </summary>
    [Fact]
    public void A_pedestrian_can_be_taken_out_of_the_crowd_and_returned_elsewhere()
    {
        var street = Open(1);
        var person = street.People[0];
        street.Put(0, Vector3.Zero, new Vector3(0, 0, 60), ActionState.MovingToNextTargetPoint, default);
        Stage.Run(1);
        Assert.True(PedestrianInteractUtils.RemoveFromSimulation(person));
        Assert.False(PedestrianInteractUtils.RemoveFromSimulation(person));
        var place = street.Of<LocalTransform>(0).Position;
        Stage.Run(1);
        Assert.Equal(place, street.Of<LocalTransform>(0).Position);
        PedestrianInteractUtils.BodyOf(person)!.Transform.Position = new Vector3(5, 0, 5);
        Stage.Run(1);
        Assert.True(PedestrianInteractUtils.RestoreToSimulation(person));
        Assert.Null(PedestrianInteractUtils.BodyOf(person));
        Assert.Equal(new Vector3(5, 0, 5), street.Of<LocalTransform>(0).Position);
        Stage.Run(1);
        // After one second the person must have walked on by 0.8 to 1.6 m, so standing still or
        // jumping back to the old path both fail.
        Assert.InRange(Vector3.Distance(new Vector3(5, 0, 5), street.Of<LocalTransform>(0).Position), 0.8f, 1.6f);
        Assert.False(PedestrianInteractUtils.RestoreToSimulation(person));
    }

    /// <summary>The person is found by a ray, as with a shot.</summary>
    [Fact]
    public void Pedestrians_who_are_shot_fall_and_are_removed_out_of_view()
    {
        var street = Open(12);
        // Two rows of six: person 0 stands at (-3, 0, 4), person 7 at (-2, 0, 5). The seed is the
        // index, so the clothes are the same in each run.
        for (var i = 0; i < street.People.Length; i++)
            street.Put(i, new Vector3(i % 6 - 3, 0, i / 6 + 4), new Vector3(0, 0, 30),
                ActionState.Talking, street.Catalogue.Draw(new Random(i)));
        Stage.Run(0.5f);
        // The ray starts straight in front of person 0 and must meet that person before the one
        // behind.
        Assert.True(Engine.Physics.PhysicsWorld.Ray(new Vector3(-3, 1, 0), Vector3.UnitZ, out var hit, 10));
        Assert.Equal(street.People[0], hit.Collider.Object.Get<CitySim.Core.CityBody>()?.Owner);
        var damage = street.World.System<EntityDamageEventConsumerSystem>();
        foreach (var person in street.People)
            damage.Add(new DamageHitData(person, 5, Vector3.UnitZ, default));
        Stage.Run(3);
        var bodies = street.World.System<PersonBodySystem>();
        // Only eight people get a ragdoll at a time; the others fall by an animation.
        Assert.Equal(8, street.People.Count(person => bodies.BodyOf(person) is { IsRagdoll: true } body
            && body.Hips.Position.Y is > 0 and < 0.4f));
        // Nobody lies with the legs in the air or with knees that are bent the wrong way.
        foreach (var body in street.People.Select(bodies.BodyOf).OfType<PersonBody>())
            foreach (var (shin, foot) in new[] { ("LeftShin", "LeftFoot"), ("RightShin", "RightFoot") })
            {
                Assert.InRange(body.Transform.FindDeep(foot)!.Position.Y, 0, 0.3f);
                // A quaternion and its negative are the same turn, so X is multiplied by the sign
                // of W to get one value for the knee's bend. For a turn about X alone this is the
                // sine of half the angle: 0.8 is about 106 degrees, and -0.1 allows some 11
                // degrees the wrong way.
                Assert.InRange(body.Transform.FindDeep(shin)!.LocalRotation is var turn ? turn.X * MathF.Sign(turn.W) : 0, -0.1f, 0.8f);
            }
        // Each person is shown in exactly one way, by a body or by the crowd.
        Assert.All(street.People, person => Assert.Equal(bodies.BodyOf(person) == null, street.World.IsOn<GPUSkinTag>(person)));
        Stage.Run(4);
        // Seven seconds after the shots all are still there, because the camera sees them. Only
        // when it turns away may they be removed, together with their bodies.
        Assert.All(street.People, person => Assert.True(street.World.Exists(person)));
        Camera.Main!.Transform.LookAt(new Vector3(0, 1, -50));
        Stage.Run(2);
        Assert.All(street.People, person => Assert.False(street.World.Exists(person)));
        Assert.All(street.People, person => Assert.Null(bodies.BodyOf(person)));
    }

    static SmallStreet Open(int people)
    {
        Stage.Open(320, 180);
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 1.6f, -4);
        return new SmallStreet(people);
    }

    static void AssertAlike(Picture expected, Picture actual) => Assert.InRange(Difference(expected, actual), 0, FewPixels);

    /// <summary>
    /// Counts the pixels that differ clearly, at four bytes each. Only the first two bytes are
    /// compared, and their differences must add up to more than 40: 25 and 20 count, 20 and 20
    /// don't. Both pictures must have the same size, as one index serves both.
    /// </summary>
    static int Difference(Picture expected, Picture actual)
    {
        var differing = 0;
        for (var i = 0; i < expected.Pixels.Length; i += 4)
            if (Math.Abs(expected.Pixels[i] - actual.Pixels[i]) + Math.Abs(expected.Pixels[i + 1] - actual.Pixels[i + 1]) > 40)
                differing++;
        return differing;
    }
}
