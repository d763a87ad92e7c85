using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// Out to sea by boat and back to the quay, and up and down again by aeroplane and by helicopter.
public class CraftRides : PictureTest
{
    string content = "";

    protected override void Build()
    {
        content = BuildContent();
        TestGround.Box(new(0, -3, -2000), new(4000, 6, 4000), 0x6B6E7A);
        TestGround.Box(new(0, -3.5f, 300), new(900, 4, 600), 0x3F7F9C, layer: "Water");
        TestGround.Box(new(0, -8, 300), new(900, 1, 600), 0x2F5F6C);
        for (var i = 0; i < 40; i++)
            TestGround.Box(new(0, 0.005f, -i * 24 - 20), new(0.4f, 0.01f, 12), 0xF2EBDD);
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.1f, -0.9f));
        var side = new SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 34;
        var moments = new List<Picture>();
        Ride(11, new Vector3(0, -1.5f, 2), 90, new Vector3(0, 0.1f, -0.9f), new Vector3(-4.5f, 2.6f, -3.4f),
            [("", 1), ("W", 1), ("W", 3), ("W A", 2), ("W A", 2), ("W", 2), ("W D", 4), ("S", 2), ("", 2)]);
        Ride(12, new Vector3(0, 0.05f, -30), 180, new Vector3(2.4f, 0.1f, -31), new Vector3(-7, 2.6f, 9),
            [("", 1), ("W", 2), ("W", 2), ("W", 1), ("W", 1), ("W", 2), ("W", 4), ("W", 2), ("W Right", 1), ("W", 3), ("W Left", 1),
                ("", 4), ("Up", 1), ("", 3)]);
        Ride(13, new Vector3(0, 0.05f, -60), 180, new Vector3(2.4f, 0.1f, -60), new Vector3(-7, 2.2f, 8),
            [("", 1), ("", 3), ("W", 4), ("", 3), ("Up", 3), ("", 2), ("Right", 2), ("D", 2), ("", 2), ("S", 4), ("S", 4)]);
        return Sheet.Of(moments, 6);

        void Ride(int model, Vector3 place, float turn, Vector3 stand, Vector3 from, (string Keys, double Seconds)[] steps)
        {
            var player = TestGround.Player;
            player.Motor.SetPositionAndRotation(stand, Angles.Looking((place - stand) with { Y = 0 }, Vector3.UnitY));
            var craft = new ParkedCar(model, place, turn);
            Hold("", 0.5);
            Hold("F", 0.1);
            foreach (var (keys, seconds) in steps)
            {
                Hold(keys, seconds);
                moments.Add(Graphics.Read().Resized(400, 225));
            }
            Hold("F", 0.1);
            Hold("", 3);
            moments.Add(Graphics.Read().Resized(400, 225));
            EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
            craft.Remove();
            Hold("", 0.5);

            void Hold(string held, double seconds)
            {
                for (var left = seconds; left > 0.01; left -= 0.25)
                {
                    if (VehicleManager.Contains(craft.Entity))
                        craft.Tell(player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                    TestGround.Hold(held, Math.Min(left, 0.25), Film);
                }
            }

            void Film()
            {
                if (!VehicleManager.Contains(craft.Entity))
                    return;
                var at = craft.Vehicle.Transform;
                side.Transform.Position = at.Position + Vector3.Transform(from, Angles.ToRotation(new Vector3(0, at.WorldAngles.Y, 0)));
                side.Transform.LookAt(at.Position + new Vector3(0, 0.9f, 0));
            }
        }
    }
}
