using CitySim.Crowd.Bodies;

namespace CitySim.Crowd;

/// Moves people on their way, around each other and around whoever else is on foot.
[UpdateIn<FrameEndGroup>]
public sealed class PedestrianMovementSystem : GameSystem
{
    readonly PeopleNearby nearby = new();
    Query people = null!, others = null!;

    /// Nobody needs clips in a world without pictures.
    public CrowdPoses? Poses { get; set; }

    protected override void OnCreate()
    {
        Require<Config<PedestrianSettingsConfig>>();
        Require(people = Query().All<StateComponent, DestinationComponent, LocalTransform, PedestrianMovementSettings>().None<CustomMovementTag>());
        others = Query().All<NpcTypeComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        nearby.Clear();
        foreach (var rows in others)
            foreach (var i in rows)
                nearby.Add(rows.Read<LocalTransform>()[i].Position, rows.Read<NpcTypeComponent>()[i].Type == NpcType.Player);
        nearby.Sort();
        Parallel(people, new MoveJob { Settings = World.Config<PedestrianSettingsConfig>(), Nearby = nearby, Poses = Poses, Delta = Time.Delta });
    }

    struct MoveJob : IJob
    {
        /// Metres ahead at which one begins to make room, between two who pass, and seconds in which one gets to his pace.
        const float Foresight = 2.2f, SpeedUp = 0.4f;

        /// How fast one steps aside, as a share of his pace.
        const float SideStep = 0.35f;

        public PedestrianSettingsConfig Settings;
        public PeopleNearby Nearby;
        public CrowdPoses? Poses;
        public float Delta;

        public readonly void Execute(in Rows rows)
        {
            var states = rows.Read<StateComponent>();
            var destinations = rows.Read<DestinationComponent>();
            var transforms = rows.Write<LocalTransform>();
            var settings = rows.Write<PedestrianMovementSettings>();
            var animations = rows.Write<AnimationStateComponent>();
            var skins = rows.Read<PedestrianSkinComponent>();
            foreach (var i in rows)
            {
                var state = states[i].ActionState;
                var pace = !states[i].IsWalking ? 0 : state == ActionState.ScaryRunning ? settings[i].RunningValue : settings[i].WalkingValue;
                var speed = state is ActionState.Sitting or ActionState.Idle or ActionState.Fallen ? Settle(ref transforms[i], destinations[i])
                    : Walk(ref transforms[i], destinations[i].Value, pace, settings[i].CurrentMovementSpeed, state);
                settings[i].CurrentMovementSpeed = speed;
                var move = state switch
                {
                    ActionState.Talking => CrowdMove.Talk,
                    ActionState.Sitting => CrowdMove.Sit,
                    ActionState.ScaryRunning => CrowdMove.Flee,
                    ActionState.Fallen => CrowdMove.Fall,
                    _ => speed > 0.15f ? CrowdMove.Walk : CrowdMove.Stand,
                };
                Poses?.Advance(ref animations[i], skins[i].Figure, move, speed / transforms[i].Scale, Delta);
            }
        }

        /// Takes the place that he has reached, as its bench or window lies.
        readonly float Settle(ref LocalTransform place, in DestinationComponent destination)
        {
            const float seconds = 0.35f;
            var share = MathF.Min(Delta / seconds, 1);
            place.Position = Vector3.Lerp(place.Position, destination.Value, share);
            place.Rotation = Quaternion.Slerp(place.Rotation,
                Quaternion.CreateFromYawPitchRoll(destination.Heading * Angles.ToRadians, 0, 0), share);
            return 0;
        }

        readonly float Walk(ref LocalTransform place, Vector3 goal, float pace, float speed, ActionState state)
        {
            var way = (goal - place.Position) with { Y = 0 };
            var distance = way.Length();
            if (distance < 0.01f || state == ActionState.Talking)
                return 0;
            way /= distance;
            var (aside, free) = pace > 0 ? Nearby.Avoid(place.Position, way, Foresight, Settings.ColliderRadius * 2) : (0, 1);
            var wanted = Vector3.Normalize(way + new Vector3(way.Z, 0, -way.X) * aside);
            // Slower than his legs he turns; who stands at a light looks across.
            var turn = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(wanted.X, wanted.Z), 0, 0);
            place.Rotation = Quaternion.Slerp(place.Rotation, turn, MathF.Min(Settings.RotationSpeed * Delta, 1));
            speed += (pace * free - speed) * MathF.Min(Delta / SpeedUp, 1);
            var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
            // Who has to turn round first does that on the spot.
            var step = ahead * (speed * Delta * MathF.Max(Vector3.Dot(ahead, wanted), 0));
            // A step aside needs no turn.
            step += new Vector3(way.Z, 0, -way.X) * (aside * SideStep * pace * Delta);
            step.Y = (goal.Y - place.Position.Y) * MathF.Min(speed * Delta / distance, 1);
            place.Position += step;
            return speed;
        }
    }
}
