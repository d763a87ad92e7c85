/*
 * Collects the figures to be drawn at the wheel and adds them to Drawn. OnUpdate goes through
 * three sources in turn: traffic cars, player cars and the cars of the chase. Each source picks
 * its own skin and pose, and all end in the static Draw, which puts the figure on the driver's
 * seat. Only officers of the chase carry their pose on from frame to frame, stored in their car;
 * the others get a fresh one.
 */
using CitySim.Bridge;
using CitySim.Gameplay;
using CitySim.Npcs;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>Draws the drivers of near cars with see-through windows. A car always has the same driver.</summary>
[UpdateIn<PresentationGroup>, After<PedestrianDrawSystem>, Manual]
public sealed class DriverDrawSystem : GameSystem
{
    /// <summary>Distance in metres within which drivers are drawn.</summary>
    const float Near = 25;

    ChaserController chase = null!;
    Query cars = null!, players = null!;

    public DrawnPeople? Drawn { get; set; }

    public CarCatalogue? Kinds { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require<Config<CrowdCatalogue>>();
        chase = World.System<ChaserController>();
        players = Query().All<PlayerTag, InCarComponent, PedestrianSkinComponent>();
        cars = Query().All<TrafficTag, HasDriverTag, CarModelComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        // Both properties are set from outside, and nobody is drawn until both are there.
        if (Drawn == null || Kinds == null)
            return;
        var center = World.CullPoint;
        // Traffic is drawn between its previous and its current transform, so a driver needs the
        // same blend to stay in the seat. At a share of 0.25, the figure is a quarter of the way
        // along.
        var share = GameLoop.Current.StepShare;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var before = rows.Read<PreviousTransform>();
            var models = rows.Read<CarModelComponent>();
            foreach (var i in rows)
                if (Vector3.DistanceSquared(transforms[i].Position, center) < Near * Near)
                    Draw(Drawn, rows.Entities[i], Kinds.Kinds[models[i].Value],
                        Vector3.Lerp(before[i].Position, transforms[i].Position, share),
                        Quaternion.Slerp(before[i].Rotation, transforms[i].Rotation, share),
                        rows.Read<TrafficTypeComponent>()[i].TrafficGroup == TrafficGroupType.Police);
        }
        DrawPlayer(Drawn, Kinds.Kinds);
        foreach (var car in chase.Cars)
            if (car.IsManned && car.Car.Transform is var place && Vector3.DistanceSquared(place.Position, center) < Near * Near)
                DrawOfficer(Drawn, car, Kinds.Kinds[World.Read<CarModelComponent>(car.Entity).Value], place);
    }

    void DrawOfficer(DrawnPeople drawn, ChasingCarBehaviour car, CarKind kind, Transform place)
    {
        var skin = World.Config<CrowdCatalogue>().DriverOf(car.Entity, isOfficer: true);
        // Advance changes the pose stored in the car, so call this once per frame for each
        // officer.
        drawn.Poses.Advance(ref car.Pose, skin.Figure, Time.Now < car.LeansOutUntil ? CrowdMove.LeanOut : CrowdMove.Drive, 0, Time.Delta);
        // The gun stays in the hand until the officer sits again.
        var isAtWheel = car.Pose is { Move: CrowdMove.Drive, Change: 1 };
        Draw(drawn, isAtWheel ? World.Config<CrowdCatalogue>().Unarmed(skin) : skin, car.Pose, kind, place.Position, place.Rotation);
    }

    /// <summary>Draws players at the wheel. Only the simulation's own small game has players with bodies of the crowd.</summary>
    void DrawPlayer(DrawnPeople drawn, CarKind[] kinds)
    {
        // Unlike the other two sources, players are drawn at any distance from the cull point.
        foreach (var rows in players)
            foreach (var i in rows)
                if (World.TryRead<PlayerCar>(rows.Read<InCarComponent>()[i].Car, out var own) && own.Car.Transform is var place
                    && kinds[World.Read<CarModelComponent>(rows.Read<InCarComponent>()[i].Car).Value] is { Panes.Length: > 0 } kind)
                    Draw(drawn, rows.Read<PedestrianSkinComponent>()[i], Driving(0), kind, place.Position, place.Rotation);
    }

    void Draw(DrawnPeople drawn, Entity car, CarKind kind, Vector3 place, Quaternion rotation, bool isOfficer)
    {
        if (kind.Panes.Length == 0)
            return;
        var people = World.Config<CrowdCatalogue>();
        var skin = people.DriverOf(car, isOfficer);
        // The share runs through 0 to 1 every 5 seconds, and the index shifts it so that drivers
        // don't move in step. At 12 seconds, car 3 gets 2.4 + 1.11 = 3.51, so 0.51.
        Draw(drawn, isOfficer ? people.Unarmed(skin) : skin, Driving((float)((Time.Now * 0.2 + car.Index * 0.37) % 1)), kind, place,
            rotation);
    }

    static AnimationStateComponent Driving(float share) => new() { Move = CrowdMove.Drive, Share = share, Change = 1 };

    /// <summary>
    /// The seat is given relative to the car, so it's turned with the car before the position is
    /// added. With a quarter turn about Y, a seat at (0.5, 0, 0) ends up at (0, 0, -0.5) from the
    /// car.
    /// </summary>
    static void Draw(DrawnPeople drawn, in PedestrianSkinComponent skin, in AnimationStateComponent pose,
        CarKind kind, Vector3 place, Quaternion rotation) =>
        drawn.Add(skin, pose, new LocalTransform(place + Vector3.Transform(kind.DriverSeat, rotation), rotation), isOnGround: false);
}
