using PicturesTests.Walking;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Rides by boat to sea and back to the quay, by aeroplane once round, and by helicopter onto a roof. Keys are chosen four times a second
/// from the place of the craft, as a player does.
/// </summary>
public class CraftRides : PictureTest
{
    /// <summary>The next goals, and the distance in metres at which each counts as reached.</summary>
    static readonly (Vector3 Place, float Near)[]
        bay = [(new(45, 0, 20), 8), (new(30, 0, 45), 8), (new(-25, 0, 22), 8), (new(0, 0, 2.4f), 3)],
        round = [(new(0, 35, -420), 60), (new(480, 45, -300), 150), (new(480, 45, 650), 150),
            (new(240, 42, 920), 150), (new(0, 35, 640), 150), (new(0, 24, 300), 90), (new(0, 10, 50), 40)];

    /// <summary>Radius in metres within which the plane can't reach a goal by turning towards it.</summary>
    const float TurningCircle = 300;

    static readonly Vector3 roof = new(35, 8, -110);

    string content = "";

    /// <summary>No two rides are alike: arrival is asserted on the way, and the sheet is only for people to look at.</summary>
    protected override int Tolerated => 1000;

    protected override void Build()
    {
        content = BuildContent();
        TestGround.Box(new(0, -3, -2000), new(4000, 6, 4000), 0x6B6E7A);
        TestGround.Box(new(0, -3.5f, 700), new(3000, 4, 1400), 0x3F7F9C, layer: "Water");
        TestGround.Box(new(0, -8, 700), new(3000, 1, 1400), 0x2F5F6C);
        TestGround.Box(roof - new Vector3(0, 4, 0), new(16, 8, 16), 0xD98E5F);
        for (var i = 0; i < 40; i++)
            TestGround.Box(new(0, 0.005f, -i * 24 - 20), new(0.4f, 0.01f, 12), 0xF2EBDD);
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.1f, -0.9f));
        Stage.IsUnseen = true;
        var side = TestGround.AddCamera(34);
        var moments = new List<Picture>();
        var at = 0;
        var end = Ride(11, new Vector3(0, -1.5f, 2), 90, new Vector3(0, 0.1f, -0.9f), new Vector3(-4.5f, 2.6f, -3.4f),
            40, boat => Sail(boat, ref at));
        Assert.True(end.Y > -0.2f && MathF.Abs(end.X) < 12, $"The boat ride ended at {end}.");
        at = 0;
        end = Ride(12, new Vector3(0, 0.05f, -30), 180, new Vector3(2.4f, 0.1f, -31), new Vector3(-7, 2.6f, 9),
            110, plane => Fly(plane, ref at));
        Assert.True(at == round.Length && MathF.Abs(end.Y) < 0.3f && MathF.Abs(end.X) < 30,
            $"The flight by aeroplane ended at {end}, after {at} goals.");
        end = Ride(13, new Vector3(0, 0.05f, -60), 180, new Vector3(2.4f, 0.1f, -60), new Vector3(-7, 2.2f, 8), 60, Hover);
        Assert.True(Vector3.Distance(end, roof) < 9 && end.Y > 7.8f, $"The flight by helicopter ended at {end}.");
        return Sheet.Of(moments, 5);

        Vector3 Ride(int model, Vector3 place, float turn, Vector3 stand, Vector3 from, double longest, Func<Vehicle, string?> steer)
        {
            var player = TestGround.Player;
            player.Motor.SetPositionAndRotation(stand, Angles.Looking((place - stand) with { Y = 0 }, Vector3.UnitY));
            var craft = new ParkedCar(model, place, turn);
            Hold("", 0.5);
            Hold("F", 0.1);
            Hold("", 1);
            Assert.IsType<DrivingCarState>(player.FsmComp.CurrentState);
            for (var time = 0.0; time < longest && steer(craft.Vehicle) is { } keys; time += 0.25)
            {
                Hold(keys, 0.25);
                if (time % (longest / 10) < 0.25)
                    moments.Add(Stage.Shoot().Resized(400, 225));
            }
            var landing = $"{craft.Vehicle.rb.Position} at {craft.Vehicle.speed} km/h";
            Hold("F", 0.1);
            Hold("", 4);
            moments.Add(Stage.Shoot().Resized(400, 225));
            Assert.True(player.FsmComp.CurrentState is MoveState, $"F at {landing} leads to {player.FsmComp.CurrentState}.");
            craft.Remove();
            TestGround.Hold("", 0.5);
            return player.Transform.Position;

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
                var seen = craft.Vehicle.Transform;
                side.Transform.Position = seen.Position + Vector3.Transform(from, Angles.ToRotation(new Vector3(0, seen.WorldAngles.Y, 0)));
                side.Transform.LookAt(seen.Position + new Vector3(0, 0.9f, 0));
            }
        }
    }

    /// <summary>Returns the keys to hold, or null when the boat has arrived.</summary>
    static string? Sail(Vehicle boat, ref int at)
    {
        if (at == bay.Length)
            return boat.speed < 4 ? null : "S";
        var (goal, near) = bay[at];
        var way = goal - boat.rb.Position with { Y = 0 };
        if (way.Length() < near)
            at++;
        var isLast = at >= bay.Length - 1;
        var aside = Angles.Difference(boat.Transform.WorldAngles.Y, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
        return (isLast && boat.speed > Math.Clamp(way.Length() * 2, 5, 25) ? "S" : "W") + (aside > 8 ? " D" : aside < -8 ? " A" : "");
    }

    /// <summary>
    /// Returns the keys to hold, or null after the landing. The last goal lies before the runway; behind it the plane sinks, and then
    /// brakes.
    /// </summary>
    static string? Fly(Vehicle plane, ref int at)
    {
        var (place, turned) = (plane.rb.Position, plane.Transform.WorldAngles);
        var lands = at == round.Length;
        if (lands && plane.speed < 5)
            return null;
        var goal = lands ? new Vector3(0, -2, place.Z - 200) : round[at].Place;
        var way = goal - place;
        var away = (way with { Y = 0 }).Length();
        var aside = Angles.Difference(turned.Y, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
        // A goal beside the plane also counts if it may lie inside the turning circle. The plane would fly round it for ever.
        if (!lands && away < (MathF.Abs(aside) > 80 ? TurningCircle : round[at].Near))
            at++;
        if (place.Y < 0.2f && lands)
            return "S";
        var bank = -Angles.Difference(0, turned.Z);
        var wanted = Math.Clamp(aside * 1.5f, -40, 40);
        var climb = lands ? -1.6f : Math.Clamp(way.Y / Math.Max(away / 35, 2), -5, 7);
        var isLow = at >= round.Length - 1;
        return (plane.speed > (isLow ? 128 : 150) ? isLow ? "S" : "" : "W")
            + (bank < wanted - 7 ? " Right" : bank > wanted + 7 ? " Left" : "")
            + (plane.rb.Velocity.Y < climb - 1 && plane.speed > 80 ? " Down" : plane.rb.Velocity.Y > climb + 1 ? " Up" : "");
    }

    static string? Hover(Vehicle helicopter)
    {
        var body = helicopter.rb;
        var way = roof - body.Position;
        var isThere = new Vector2(way.X, way.Z).Length() < 2;
        if (isThere && way.Y > -0.3f && helicopter.speed < 1)
            return null;
        var back = Quaternion.Conjugate(Angles.ToRotation(new Vector3(0, helicopter.Transform.WorldAngles.Y, 0)));
        var (speed, wanted) = (Vector3.Transform(body.Velocity, back), Vector3.Transform(way, back) * 0.35f);
        return (isThere ? "S" : way.Y > -5 ? "W" : "")
            + Push(wanted.Z - speed.Z, " Up", " Down") + Push(wanted.X - speed.X, " Right", " Left");

        static string Push(float missing, string more, string less) => missing > 0.6f ? more : missing < -0.6f ? less : "";
    }
}
