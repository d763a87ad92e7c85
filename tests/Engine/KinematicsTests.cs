/*
 * Tests animation, inverse kinematics and the ragdoll on the bones of a Mannequin in a scene of
 * its own. The constructor ties physics and animation to a loop with a manual clock, then runs one
 * frame so that the person has taken his first pose. Tests add a component to him, set its
 * targets, run frames of 1/60 s and compare bone positions with values worked out from the
 * mannequin's measurements. Dispose unloads the scene, so that boxes and bodies don't reach the
 * next test.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Physics;
using Engine;

namespace EngineTests;

public sealed class KinematicsTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly Scene scene = Scene.Open("bodies");
    readonly SceneObject person;

    public KinematicsTests()
    {
        loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        person = Mannequin.Make();
        Frames(1);
    }

    public void Dispose() => scene.Unload();

    [Fact]
    public void A_person_out_of_view_is_not_animated()
    {
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        var eye = new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>().Transform;
        // From z = -40 the camera looks along -Z after the half turn, so the person at the origin
        // is behind it.
        eye.SetPose(new Vector3(0, 1, -40), Angles.ToRotation(new Vector3(0, 180, 0)));
        Frames(1);
        var turned = Mannequin.Still();
        // Index 0 is the hips, the first bone of the mannequin's table.
        turned.Rotations[0] = Angles.ToRotation(new Vector3(0, 90, 0));
        var body = person.Get<LayerPlayer>()!;
        body.RestsUnseen = true;
        body.Play(new Transition { Motions = [new() { Clip = turned }] });
        var hips = body.Bone("Hips")!;
        Frames(100);
        // The hips keep their old angle, although 100 frames have passed since the turned clip was
        // played.
        Assert.Equal(0, hips.LocalAngles.Y, 0.1f);
        eye.LookAt(person.Transform.Position);
        Frames(3);
        Assert.Equal(90, hips.LocalAngles.Y, 0.1f);
    }

    /// <summary>
    /// At a low frame rate, an animation can end in the same frame in which the one before it has faded out and is played again.
    /// </summary>
    [Fact]
    public void A_body_that_returns_to_a_faded_animation_keeps_its_place()
    {
        person.Add<GroundIk>();
        Frames(1);
        var body = person.Get<LayerPlayer>()!;
        var earlier = new Transition { Motions = [new() { Clip = Mannequin.Still() }] };
        body.Play(earlier);
        Frames(60);
        // The clip has one frame and doesn't loop, so it ends soon and its End callback plays the
        // earlier transition again.
        body.Play(new Transition { Motions = [new() { Clip = Mannequin.Still(isLooping: false) }] }).End = () => body.Play(earlier);
        // One frame of 0.25 s lets the fading out and the end of the clip fall together. Frames of
        // 1/60 s would keep them apart.
        clock.Advance(0.25);
        loop.Step();
        Frames(60);
        Near(new Vector3(0, 0.95f, 0), body.Bone("Hips")!.Position, 0.01f);
    }

    /// <summary>
    /// The place of the hand's target, the weight, and the metres that are missing between hand and target, or -1 if the hand mustn't move.
    /// The arm is 52 cm long.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 1.2f, 0.3f, 1, 0)]
    [InlineData(0.2f, 1.38f, 0.05f, 1, 0)]
    [InlineData(0.3f, 1.6f, 0.2f, 1, 0)]
    [InlineData(0.2f, 1.4f, 1.5f, 1, 1)]
    [InlineData(0.3f, 1.2f, 0.3f, 0, -1)]
    public void A_hand_reaches_its_target(float x, float y, float z, float weight, float missing)
    {
        var target = new SceneObject("target").Transform;
        target.SetPose(new Vector3(x, y, z), Angles.ToRotation(new Vector3(20, 30, 40)));
        var arm = new BodyBones(person.Transform).RightArm!;
        var before = arm.End.Position;
        var length = arm.Length;
        var ik = person.Add<ArmIk>();
        ik.Target = target;
        ik.PositionWeight = weight;
        ik.RotationWeight = weight;
        ik.Solve();
        // Solving may turn the bones but not stretch them.
        Assert.Equal(length, arm.Length, 1e-3f);
        if (missing < 0)
            Near(before, arm.End.Position, 1e-4f);
        else
        {
            Assert.InRange(Vector3.Distance(target.Position, arm.End.Position), missing * 0.8f, missing + 0.01f);
            // A quaternion and its negative are the same rotation, so the sign of the product
            // doesn't matter.
            Assert.True(MathF.Abs(Quaternion.Dot(target.Rotation, arm.End.Rotation)) > 0.999f);
        }
    }

    /// <summary>With the whole body the person leans forward and reaches half a metre farther, while his feet stay.</summary>
    [Fact]
    public void The_body_leans_towards_a_target_beyond_the_arms_reach()
    {
        var body = person.Add<FullBodyIk>();
        var feet = body.Bones.LeftLeg!.End.Position;
        // The target is about 0.77 m from the shoulder and the arm is 0.52 m long, so the trunk
        // has to supply some 25 cm.
        body.RightHand.Position = new Vector3(0.1f, 1.2f, 0.75f);
        body.RightHand.PositionWeight = 1;
        Frames(3);
        Near(body.RightHand.Position, body.Bones.RightArm!.End.Position, 0.03f);
        Near(feet, body.Bones.LeftLeg.End.Position, 0.001f);
        // The hips sink from 0.95 m to 0.7 m. As the feet must stay, the knees have to bend.
        body.Body.Position = new Vector3(0, 0.7f, 0);
        body.Body.PositionWeight = 1;
        Frames(3);
        Near(new Vector3(0, 0.7f, 0), body.Bones.Hips!.Position, 0.001f);
        Near(feet, body.Bones.LeftLeg.End.Position, 0.001f);
    }

    [Fact]
    public void Feet_are_placed_on_a_slope_and_on_a_step()
    {
        var turn = Angles.ToRotation(new Vector3(0, 0, 25));
        // The centre is turned along with the box, so the upper face, half a metre above it,
        // passes through the origin where the person stands.
        Box(Vector3.Transform(new Vector3(0, -0.5f, 0), turn), turn);
        person.Add<GroundIk>();
        Frames(60);
        var bones = new BodyBones(person.Transform);
        foreach (var leg in new[] { bones.LeftLeg!, bones.RightLeg! })
        {
            var foot = leg.End.Position;
            // The ankle of the standing mannequin is 0.95 - 0.03 - 0.42 - 0.41 = 0.09 m above the
            // ground. At x = -0.1 the slope is at -0.047, so the left foot belongs at 0.043.
            Assert.Equal(foot.X * MathF.Tan(25 * Angles.ToRadians) + 0.09f, foot.Y, 0.01f);
            Near(Vector3.Transform(Vector3.UnitY, turn), leg.End.Up, 0.02f);
        }
        // The boxes are 9.8 m wide and meet at x = 10, with their tops at 0 and 0.2. The feet at
        // 9.9 and 10.1 thus stand on different levels.
        Box(new Vector3(5.1f, -0.5f, 0), default);
        Box(new Vector3(14.9f, -0.3f, 0), default);
        person.Transform.Position = new Vector3(10, 0, 0);
        Frames(60);
        Assert.Equal((0.09f, 0.29f), (MathF.Round(bones.LeftLeg!.End.Position.Y, 2), MathF.Round(bones.RightLeg!.End.Position.Y, 2)));
    }

    [Fact]
    public void The_head_turns_towards_things_within_its_limits()
    {
        var look = person.Add<LookAtIk>();
        look.Weight = 1;
        var head = new BodyBones(person.Transform).Head!;
        // A yaw of 40 is followed fully, -100 is held at the limit of -75, and for 170, almost
        // behind him, the head returns to the front.
        foreach (var (yaw, seen) in new[] { (40, 40), (-100, -75), (170, 0) })
        {
            look.Point = head.Position + Vector3.Transform(Vector3.UnitZ * 10, Angles.ToRotation(new Vector3(0, yaw, 0)));
            Frames(120);
            // Difference gives a signed angle, so that a world angle of 285 counts as -75.
            Assert.Equal(seen, Angles.Difference(0, head.WorldAngles.Y), 1.5f);
        }
    }

    /// <summary>
    /// The person falls in a heap and lies still, with all limbs in place and no joint bent too far. Then he stands up without a jump.
    /// </summary>
    [Fact]
    public void A_ragdoll_falls_lies_and_gets_up()
    {
        Box(new Vector3(0, -0.5f, 3), default);
        // Each part comes after the one it hangs on, because the loop below looks up that part's
        // body to connect the joint.
        var parts = new (string Bone, string? On)[]
        {
            ("Hips", null), ("Spine", "Hips"), ("Head", "Spine"), ("LeftUpperArm", "Spine"), ("LeftForearm", "LeftUpperArm"),
            ("RightUpperArm", "Spine"),
            ("RightForearm", "RightUpperArm"), ("LeftThigh", "Hips"), ("LeftShin", "LeftThigh"), ("RightThigh", "Hips"),
            ("RightShin", "RightThigh"),
        };
        foreach (var (name, on) in parts)
        {
            var bone = person.Transform.FindDeep(name)!.Object;
            var isLimb = name.StartsWith("Left") || name.StartsWith("Right");
            var shape = bone.Add<CapsuleCollider>();
            shape.Radius = 0.07f;
            shape.Height = isLimb ? 0.3f : 0.2f;
            // Limbs hang down from their joint and the trunk rises from it, so the capsule is
            // moved to the side on which the bone extends.
            shape.Center = new Vector3(0, isLimb ? -0.17f : 0.1f, 0);
            // The bodies stay kinematic, and so follow the animation, until the ragdoll is
            // enabled.
            bone.Add<RigidBody>().IsKinematic = true;
            if (on == null)
                continue;
            var joint = bone.Add<LimbJoint>();
            joint.Axis = Vector3.UnitY;
            joint.SwingAxis = Vector3.UnitX;
            joint.Connected = person.Transform.FindDeep(on)!.Object.Get<RigidBody>();
            joint.Refresh();
        }
        var ragdoll = person.Add<Ragdoll>();
        ragdoll.Enable(new Vector3(0, 0, 3));
        // 400 frames are 6.7 s, time enough to fall and come to rest.
        Frames(400);
        var hips = person.Transform.FindDeep("Hips")!;
        var head = person.Transform.FindDeep("Head")!;
        Assert.InRange(hips.Position.Y, -0.05f, 0.4f);
        Assert.InRange(head.Position.Y, -0.05f, 0.6f);
        // In the standing pose the distance is 0.1 + 0.15 + 0.2 + 0.08 = 0.53 m. Bending can
        // shorten it, but a longer one would mean that joints have come apart.
        Assert.InRange(Vector3.Distance(hips.Position, head.Position), 0.4f, 0.56f);
        foreach (var (name, on) in parts.Where(static part => part.On != null))
        {
            var bone = person.Transform.FindDeep(name)!;
            var parent = person.Transform.FindDeep(on!)!;
            Assert.True(Vector3.Dot(bone.Up, parent.Up) > MathF.Cos(32 * Angles.ToRadians), $"{name} is bent too far.");
            Assert.True(bone.Object.Get<RigidBody>()!.Velocity.Length() < 0.1f, $"{name} still moves.");
        }
        var place = hips.Position with { Y = 0 };
        var lying = hips.Position;
        // Moving the person carries his hips along. They are put back where they lay, so that only
        // the root has moved and he stands up at that place.
        person.Transform.Position = place;
        hips.Position = lying;
        var last = head.Position;
        ragdoll.Disable();
        for (var i = 0; i < 30; i++)
        {
            Frames(1);
            // The head has to rise by over a metre in half a second. A single step of 25 cm would
            // be seen as a jump.
            Assert.True(Vector3.Distance(last, head.Position) < 0.25f, $"The head jumped from {last} to {head.Position} in one frame.");
            last = head.Position;
        }
        // 1.48 m is the height of the standing head: 0.95 for the hips and 0.53 from there.
        Near(place + new Vector3(0, 1.48f, 0), head.Position, 0.01f);
    }

    void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            clock.Advance(1 / 60d);
            loop.Step();
        }
    }

    static void Box(Vector3 center, Quaternion turn)
    {
        var box = new SceneObject("box");
        // The default quaternion is all zeros and no rotation, so it stands for an unturned box
        // here.
        box.Transform.SetPose(center, turn == default ? Quaternion.Identity : turn);
        box.Add<BoxCollider>().Size = new Vector3(9.8f, 1, 10);
    }

    static void Near(Vector3 expected, Vector3 actual, float within) =>
        Assert.True(Vector3.Distance(expected, actual) < within, $"expected {expected}, was {actual}");
}
