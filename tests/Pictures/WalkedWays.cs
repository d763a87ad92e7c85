/*
 * Tests the city's way mesh together with its streamed colliders by moving a physical character
 * along found routes. Walk opens the city once, then for each pair of doorsteps prepares the
 * scene, places the one shared motor and gives it a new Walker holding the route's corners. In
 * each step the Walker turns its Place into a velocity, and the loop writes the motor's resulting
 * position back to Place. A route ends when the last corner is reached or the motor stops
 * advancing.
 */
using Engine.Assets;
using Engine.Physics;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// A walker follows routes from door to door through the streamed city, and must reach their ends. To walk all fifty routes of the picture:
/// ./test --time WalkedWays
/// </summary>
public class WalkedWays
{
    [Fact]
    public void Walking_routes_lead_to_their_ends() => Walk(5);

    internal static void Walk(int count)
    {
        Stage.Open();
        PhysicsWorld.RunIn(GameLoop.Current);
        var content = AssetStore.Open("city", new ContentFolder(PictureTest.BuildContent()));
        content.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        var ways = CityWays.Load(content);
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>().Transform.Position = CityWays.Pairs(1).Single().From;
        // Nothing is looked at here, so the render phase is taken out of the loop. Single throws
        // unless exactly one phase has that name.
        GameLoop.Current.Phases.Remove(GameLoop.Current.Phases.Single(static phase => phase.Name == LoopPhase.Render));
        CityPicture.Open(CityWays.Pairs(1).Single().From);
        TestGround.WaitFor(TavroManager.CreateInstance());
        var motor = new SceneObject("walker") { Layer = Layers.Find("Npc") }.Add<CharacterMotor>();
        foreach (var (number, (from, to)) in CityWays.Pairs(count).Index())
        {
            // The surroundings of the start are prepared before the motor is put there, so that it
            // has ground to stand on.
            TestGround.WaitFor(SceneManager.Prepare(from));
            motor.SetPosition(from + Vector3.UnitY * 0.05f);
            StreamingSceneManager.SetWorldColliderCenterTransform(motor.Transform);
            NavmeshManager.StreamingCenter = from;
            var walker = new Walker(ways.Find(from, to).Corners);
            motor.CharacterController = walker;
            var last = motor.TransientPosition;
            var stuck = 0;
            // Gives up after 50 steps in a row of under 0.02 m, which is 2 seconds. A free step
            // covers 5 * 0.04 = 0.2 m, and one such step resets the count.
            while (!walker.HasArrived && stuck < 50)
            {
                Stage.Step(0.04f);
                stuck = Vector3.Distance(motor.TransientPosition, last) < 0.02f ? stuck + 1 : 0;
                last = motor.TransientPosition;
                walker.Place = motor.TransientPosition;
            }
            if (count > 5)
                Console.WriteLine($"{number + 1}: {walker.Corners.Length} corners, {(walker.HasArrived ? "arrived" : "stuck")} at {last}");
            Assert.True(walker.HasArrived, $"The walker from {from} to {to} gets stuck at {last}.");
            Assert.InRange(Vector3.Distance(last, to), 0, 1);
            // The game has now loaded the walking map around the player as well.
            Assert.True(NavmeshManager.Ways.Mesh.Find(from, from + new Vector3(30, 0, 0)).Corners.Length > 1);
        }
    }

    sealed class Walker(Vector3[] corners) : ICharacterController
    {
        const float Speed = 5;

        /// <summary>
        /// Corner 0 is the start, so the first target is corner 1.
        /// </summary>
        int next = 1;

        internal Vector3[] Corners => corners;

        internal Vector3 Place { get; set; } = corners[0];

        internal bool HasArrived => next == corners.Length;

        public void UpdateRotation(ref Quaternion rotation, float deltaTime) { }

        public void UpdateVelocity(ref Vector3 velocity, float deltaTime)
        {
            // Skips corners nearer than 0.05 m, several at once if they lie close together. Height
            // is ignored, as Away is flat.
            while (!HasArrived && Away.Length() < 0.05f)
                next++;
            var way = HasArrived ? default : Away;
            var fall = velocity.Y - 9.8f * deltaTime;
            // Slows down so that a step ends on the corner and not beyond it: with 0.1 m left and
            // steps of 0.04 s the speed is 2.5, not 5. A zero way is kept from Normalize, which
            // would give NaN.
            velocity = way == default ? default : Vector3.Normalize(way) * Math.Min(Speed, way.Length() / deltaTime);
            velocity.Y = Math.Max(fall, -20);
        }

        public void AfterCharacterUpdate(float deltaTime) { }

        Vector3 Away => (corners[next] - Place) with { Y = 0 };
    }
}
