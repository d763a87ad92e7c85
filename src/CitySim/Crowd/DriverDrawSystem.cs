using CitySim.Traffic;

namespace CitySim.Crowd;

/// Shows who sits at the wheel of the cars that one can look into. Each car has the same driver whenever one looks.
[UpdateIn<PresentationGroup>, After<PedestrianDrawSystem>, Manual]
public sealed class DriverDrawSystem : GameSystem
{
    /// Metres within which one looks into cars.
    const float Near = 25;

    Query cars = null!;

    public DrawnPeople? Drawn { get; set; }

    public CarCatalogue? Kinds { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require<Config<CrowdCatalogue>>();
        cars = Query().All<TrafficTag, HasDriverTag, CarModelComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        if (Drawn == null || Kinds == null)
            return;
        var center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
        var crowd = World.Config<CrowdCatalogue>();
        var share = GameLoop.Current.StepShare;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var before = rows.Read<PreviousTransform>();
            var models = rows.Read<CarModelComponent>();
            foreach (var i in rows)
            {
                var kind = Kinds.Kinds[models[i].Value];
                if (kind.Panes.Length == 0 || Vector3.DistanceSquared(transforms[i].Position, center) > Near * Near)
                    continue;
                var rotation = Quaternion.Slerp(before[i].Rotation, transforms[i].Rotation, share);
                var seat = Vector3.Lerp(before[i].Position, transforms[i].Position, share) + Vector3.Transform(kind.DriverSeat, rotation);
                var driver = rows.Entities[i].Index;
                var time = (float)((Time.Now * 0.2 + driver * 0.37) % 1);
                Drawn.Add(crowd.DriverOf(driver), new AnimationStateComponent { Move = CrowdMove.Drive, Share = time, Change = 1 },
                    new LocalTransform(seat, rotation), isOnGround: false);
            }
        }
    }
}
