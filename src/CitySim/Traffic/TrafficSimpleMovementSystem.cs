using CitySim.Core;
using CitySim.Transit;

namespace CitySim.Traffic;

/// <summary>
/// Moves cars along as calculated. For cars that roll on physical wheels, this is only the expected place; see the folder Wheels.
/// </summary>
[UpdateIn<TrafficFixedUpdateGroup>, After<TrafficProcessMovementDataSystem>]
public sealed class TrafficSimpleMovementSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate() =>
        Require(cars = Query().All<TrafficTag, LocalTransform, TrafficMovementComponent>().None<TrainComponent>());

    protected override void OnUpdate() => Parallel(cars, new MoveJob { Delta = Time.Delta });

    struct MoveJob : IJob
    {
        public float Delta;

        public readonly void Execute(in Rows rows)
        {
            var movements = rows.Read<TrafficMovementComponent>();
            var transforms = rows.Write<LocalTransform>();
            var before = rows.Write<PreviousTransform>();
            foreach (var i in rows)
            {
                before[i] = new PreviousTransform(transforms[i].Position, transforms[i].Rotation);
                transforms[i].Position += movements[i].LinearVelocity * Delta;
                transforms[i].Rotation = movements[i].CurrentCalculatedRotation;
            }
        }
    }
}
