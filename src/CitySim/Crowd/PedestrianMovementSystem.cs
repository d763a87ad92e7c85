using CitySim.Crowd.Bodies;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>Moves people along their ways, around each other, around cars and around players.</summary>
[UpdateIn<FrameEndGroup>]
public sealed class PedestrianMovementSystem : GameSystem
{
    readonly PeopleNearby nearby = new();
    readonly CarsNearby cars = new();
    Query people = null!, others = null!, traffic = null!;

    /// <summary>Poses of the crowd; null in a world without graphics.</summary>
    public CrowdPoses? Poses { get; set; }

    protected override void OnCreate()
    {
        Require<Config<PedestrianSettingsConfig>>();
        Require<PavementsReference>();
        Require(people = Query()
            .All<StateComponent, DestinationComponent, LocalTransform, PedestrianMovementSettings>().None<CustomMovementTag>());
        others = Query().All<NpcTypeComponent, LocalTransform>();
        traffic = Query().All<TrafficTag, BoundsComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        nearby.Clear();
        foreach (var rows in others)
            foreach (var i in rows)
            {
                ref readonly var place = ref rows.Read<LocalTransform>()[i];
                if (rows.Has<StateComponent>() && rows.Read<StateComponent>()[i].ActionState == ActionState.Talking)
                    nearby.AddTalking(place.Position
                        + Vector3.Transform(Vector3.UnitZ, place.Rotation) * PedestrianSpawnerSystem.TalkDistance);
                else
                    nearby.Add(place, rows.Read<NpcTypeComponent>()[i].Type is NpcType.Player or NpcType.Npc);
            }
        nearby.Sort();
        cars.Fill(traffic);
        Parallel(people, new MoveJob
        {
            Settings = World.Config<PedestrianSettingsConfig>(),
            Graph = World.Single<PavementsReference>().Value.Graph, Nearby = nearby, Cars = cars,
            Poses = Poses, Now = Time.Now, Delta = Time.Delta,
        });
    }

    struct MoveJob : IJob
    {
        /// <summary>Distance in metres ahead at which a person starts to make room.</summary>
        const float Foresight = 2.2f;

        /// <summary>Seconds in which a person reaches the wanted speed.</summary>
        const float SpeedUp = 0.4f;

        /// <summary>Seconds that a person needs to step aside.</summary>
        const float MakeRoom = 0.25f;

        /// <summary>Distance in metres from the middle of a way beyond which a person is too near to the wall.</summary>
        const float ToWall = 0.4f;

        /// <summary>Metres that are added to <see cref="ToWall"/> for each metre of the way's width.</summary>
        const float WallByWidth = 0.6f;

        /// <summary>Speed in metres per second at which a person moves back from a wall.</summary>
        const float BackOnWay = 0.5f;

        /// <summary>Speed in metres per second at which a person steps out of a player's way.</summary>
        const float GivingWay = 1.5f;

        /// <summary>Seconds in which a person moves to the exact place to stay.</summary>
        const float Settling = 0.25f;

        /// <summary>Distance in metres from the door of a car to its seat.</summary>
        const float FromDoor = 1.25f;

        /// <summary>Seconds in which a person is pushed out of a car or player whom they touch.</summary>
        const float SlideOut = 0.1f;

        /// <summary>Speed in metres per second of stepping up or down a kerb.</summary>
        const float StepDown = 1;

        /// <summary>Speed of stepping aside as a share of the walking speed.</summary>
        const float SideStep = 0.35f;

        /// <summary>Factor for stepping aside while the person walks round a car.</summary>
        const float BesideCar = 0.2f;

        /// <summary>Distance in metres by which a person must come nearer for it to count as progress.</summary>
        const float Progress = 0.2f;

        /// <summary>Distance in metres from the ends of a crosswalk to its kerbs.</summary>
        const float ToKerb = 1.05f;

        /// <summary>Height of the kerbs in metres.</summary>
        const float KerbHeight = 0.15f;

        /// <summary>Distance in metres from the waiting point within which a person has arrived.</summary>
        const float AtKerb = 0.25f;

        /// <summary>A person who walks to the kerb stops if others stand within this distance ahead, in metres.</summary>
        const float BehindOthers = 0.7f;

        /// <summary>Seconds at a red light after which a person stops just looking at it.</summary>
        const double Bored = 3;

        /// <summary>Seconds after which a talking person changes the movement.</summary>
        const double Turn = 4;

        public PedestrianSettingsConfig Settings;
        public PedestrianGraph Graph;
        public PeopleNearby Nearby;
        public CarsNearby Cars;
        public CrowdPoses? Poses;
        public double Now;
        public float Delta;

        public readonly void Execute(in Rows rows)
        {
            var states = rows.Read<StateComponent>();
            var destinations = rows.Write<DestinationComponent>();
            var transforms = rows.Write<LocalTransform>();
            var settings = rows.Write<PedestrianMovementSettings>();
            var animations = rows.Write<AnimationStateComponent>();
            var skins = rows.Read<PedestrianSkinComponent>();
            foreach (var i in rows)
            {
                ref readonly var state = ref states[i];
                var sits = state.ActionState == ActionState.Sitting && IsDown(state);
                if (!state.IsWalking && state.ActionState is not (ActionState.WaitForGreenLight or ActionState.Driving))
                    (settings[i].CurrentMovementSpeed, settings[i].HeldUp) = (0, 0);
                if (MayBePushed(state) && Nearby.GiveWay(transforms[i].Position) is var aside && aside != default)
                {
                    settings[i].CurrentMovementSpeed = GivingWay;
                    var step = OffTheRoad(aside * (GivingWay * Delta), transforms[i].Position, state, destinations[i]);
                    transforms[i].Position += Walls.Limit(step, transforms[i].Position);
                }
                else if (IsGettingUp(state, destinations[i]))
                    transforms[i].Position += Graph[destinations[i].PreviousDestinationNode].Ahead
                        * (SeatedPose.BeforeSeat / (float)SeatedPose.LeapingUp * Delta);
                else if (state.Stays || state.ActionState == ActionState.Fallen)
                    Settle(ref transforms[i], destinations[i],
                        state.ActionState == ActionState.Sitting ? SeatedPose.DownAt(Now, state) : 0);
                else if (state.ActionState == ActionState.Driving)
                    GetIn(ref transforms[i], ref settings[i], destinations[i]);
                else if (state.ActionState == ActionState.WaitForGreenLight)
                    WaitToCross(ref transforms[i], ref settings[i], destinations[i]);
                else if (state.ActionState != ActionState.Talking)
                    Walk(ref transforms[i], ref settings[i], ref destinations[i], state, isStill: Now < animations[i].FlinchesUntil);
                Poses?.Advance(ref animations[i], skins[i].Figure,
                    sits ? CrowdMove.Sit : Now < animations[i].FlinchesUntil ? CrowdMove.Flinch
                    : MoveOf(rows.Entities[i].Index, state, destinations[i], settings[i].CurrentMovementSpeed),
                    settings[i].CurrentMovementSpeed / transforms[i].Scale, Delta);
            }
        }

        /// <summary>Returns whether the person sits, as opposed to turning round before the seat or standing up.</summary>
        readonly bool IsDown(in StateComponent state) => Now - state.Since > SeatedPose.Turning && state.Until - Now > SeatedPose.GettingUp;

        /// <summary>
        /// Returns whether a player can push the person aside, which is possible for everybody who stands, talks or waits.
        /// </summary>
        static bool MayBePushed(in StateComponent state) =>
            state.ActionState is ActionState.Talking or ActionState.Idle or ActionState.WaitForGreenLight or ActionState.Waiting;

        /// <summary>Returns whether a frightened person is still getting up from a bench.</summary>
        readonly bool IsGettingUp(in StateComponent state, in DestinationComponent way) => state.ActionState == ActionState.ScaryRunning
            && Now - state.Since < SeatedPose.LeapingUp
            && Graph[way.PreviousDestinationNode].Type == Roads.Records.PedestrianNodeType.Sit;

        readonly CrowdMove MoveOf(int person, in StateComponent state, in DestinationComponent way, float speed) => state.ActionState switch
        {
            ActionState.Talking when speed == 0 => (((int)(Now / Turn + person * 0.37) + person) % 5) switch
                { 0 or 3 => CrowdMove.Talk, 1 => CrowdMove.Laugh, _ => CrowdMove.Listen },
            ActionState.Fallen => CrowdMove.Fall,
            ActionState.Driving when speed == 0 => CrowdMove.Sit,
            ActionState.ScaryRunning => person % 3 == 0 ? CrowdMove.Run : CrowdMove.Flee,
            // One third of the people who stay somewhere just stand there. The others wait or look at something.
            ActionState.Idle when person % 3 > 0 && speed == 0 =>
                Graph[way.DestinationNode].TrafficNode > 0 ? CrowdMove.Wait : CrowdMove.Browse,
            _ when speed > 0.15f => CrowdMove.Walk,
            ActionState.WaitForGreenLight when person % 3 == 0 && Now - state.Since > Bored => CrowdMove.Wait,
            _ => CrowdMove.Stand,
        };

        /// <summary>Moves a person to the door of a car and onto its seat.</summary>
        readonly void GetIn(ref LocalTransform place, ref PedestrianMovementSettings movement, in DestinationComponent seat)
        {
            var way = Flat(seat.Value - place.Position);
            var isInside = way.Length() < FromDoor;
            movement.CurrentMovementSpeed = isInside ? 0 : movement.WalkingValue;
            var turn = isInside ? Quaternion.CreateFromYawPitchRoll(seat.Heading * Angles.ToRadians, 0, 0) : Facing(Vector3.Normalize(way));
            place.Rotation = Quaternion.Slerp(place.Rotation, turn, MathF.Min(Delta / Settling, 1));
            place.Position += way * MathF.Min(movement.WalkingValue * Delta / MathF.Max(way.Length(), 0.01f), 1);
        }

        /// <summary>Moves a person to the exact place to stay, with the direction of its bench or window.</summary>
        readonly void Settle(ref LocalTransform place, in DestinationComponent destination, float down)
        {
            var share = MathF.Min(Delta / Settling, 1);
            var turn = Quaternion.CreateFromYawPitchRoll(destination.Heading * Angles.ToRadians, 0, 0);
            place.Position = down > 0 ? destination.Value - Vector3.Transform(Vector3.UnitZ, turn) * (SeatedPose.BeforeSeat * down)
                : Vector3.Lerp(place.Position, destination.Value, share);
            place.Rotation = Quaternion.Slerp(place.Rotation, turn, share);
        }

        /// <summary>Moves a person to the waiting point at the kerb, or as near as others allow, and turns them to the road.</summary>
        readonly void WaitToCross(ref LocalTransform place, ref PedestrianMovementSettings movement, in DestinationComponent way)
        {
            var kerb = Graph[way.PreviousDestinationNode].Position;
            var across = AcrossRoad(way);
            var to = Flat(way.Value - across * Vector3.Dot(way.Value - kerb, across) - place.Position);
            ref var speed = ref movement.CurrentMovementSpeed;
            // A person who has stopped once on the way to the kerb stays at that place, even if pushed by others.
            var arrives = movement.HeldUp < 1 && to.Length() > AtKerb
                && Nearby.Avoid(place.Position, Vector3.Normalize(to), BehindOthers, Settings.ColliderRadius * 2).Free == 1;
            var wanted = arrives ? Vector3.Normalize(to) : across;
            place.Rotation = Quaternion.Slerp(place.Rotation, Facing(wanted), MathF.Min(Settings.RotationSpeed * Delta, 1));
            var step = Vector3.Transform(Vector3.UnitZ, place.Rotation);
            if (arrives)
            {
                speed += (movement.WalkingValue * MathF.Max(Vector3.Dot(step, wanted), 0) - speed) * MathF.Min(Delta / SpeedUp, 1);
                movement.HeldUp += Delta / 4;
            }
            else
            {
                movement.HeldUp = 1;
                var away = Nearby.MakeRoom(place.Position);
                // Others never push a person onto the road.
                away = Without(away, across);
                speed = MathF.Min(away.Length() * 2, 0.5f);
                step = speed > 0 ? Vector3.Normalize(away) : default;
            }
            place.Position += step * (speed * Delta)
                + Vector3.UnitY * Math.Clamp(GroundAt(place.Position, way) - place.Position.Y, -StepDown * Delta, StepDown * Delta);
        }

        /// <summary>Returns the direction of a crosswalk.</summary>
        readonly Vector3 AcrossRoad(in DestinationComponent way) =>
            Vector3.Normalize(Flat(Graph[way.DestinationNode].Position - Graph[way.PreviousDestinationNode].Position));

        /// <summary>
        /// Limits the step of a person who makes room for a player, so that nobody ends up on the road. People who stay at an exact place
        /// return to it themselves.
        /// </summary>
        readonly Vector3 OffTheRoad(Vector3 step, Vector3 place, in StateComponent state, in DestinationComponent way)
        {
            if (state.ActionState == ActionState.WaitForGreenLight)
                return Without(step, AcrossRoad(way));
            return state.Stays ? step : WithinWalls(step, place, way);
        }

        /// <summary>Removes the part of a movement that leads in this direction.</summary>
        static Vector3 Without(Vector3 movement, Vector3 direction) =>
            movement - direction * MathF.Max(Vector3.Dot(movement, direction), 0);

        readonly void Walk(ref LocalTransform place, ref PedestrianMovementSettings movement, ref DestinationComponent destination,
            in StateComponent state, bool isStill)
        {
            var goal = movement.SteeringTarget ?? destination.Value;
            var pace = !state.IsWalking || isStill ? 0 : state.ActionState == ActionState.ScaryRunning
                ? movement.RunningValue : movement.WalkingValue;
            var distance = Flat(goal - place.Position).Length();
            if (distance < 0.01f)
                return;
            var heedsCars = state.ActionState != ActionState.Entering && Settings.ObstacleAvoidanceType != ObstacleAvoidanceType.Disabled;
            var (next, touchesCar, isGoalTaken) = pace > 0 && heedsCars
                ? Cars.Around(place.Position, goal, Settings.ColliderRadius) : new CarsNearby.Detour(goal);
            movement.IsGoalTaken = isGoalTaken && movement.SteeringTarget == null;
            var way = Vector3.Normalize(Flat((next ?? goal) - place.Position) + new Vector3(0, 0, 1e-5f));
            var (aside, free, touchesPlayer) = pace > 0
                ? Nearby.Avoid(place.Position, way, Foresight, Settings.ColliderRadius * 2) : (0, 1, default);
            // Beside a car there is no room to step aside.
            if (next != goal)
                aside *= BesideCar;
            // The sideways movement changes gradually. Otherwise, a person would tremble behind another one who can be passed on both
            // sides.
            aside = movement.Aside += (aside - movement.Aside) * MathF.Min(Delta / MakeRoom, 1);
            var wanted = Vector3.Normalize(way + new Vector3(way.Z, 0, -way.X) * aside);
            // The body turns more slowly than the wanted direction changes, and not at all while the person staggers.
            if (!isStill)
                place.Rotation = Quaternion.Slerp(place.Rotation, Facing(wanted), MathF.Min(Settings.RotationSpeed * Delta, 1));
            var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
            ref var speed = ref movement.CurrentMovementSpeed;
            // A person who has to turn round does so on the spot.
            speed += ((next == null ? 0 : pace * free * MathF.Max(Vector3.Dot(ahead, wanted), 0)) - speed) * MathF.Min(Delta / SpeedUp, 1);
            var step = ahead * (speed * Delta);
            // A person can step aside without turning the body.
            step += new Vector3(way.Z, 0, -way.X) * (aside * SideStep * pace * Delta);
            // The door of a bus lies beside the way, so there are no walls to respect.
            if (next == destination.Value && state.ActionState != ActionState.Entering)
                step = WithinWalls(step, place.Position, destination);
            var pushed = touchesCar + touchesPlayer;
            step += pushed * MathF.Min(Delta / SlideOut, 1);
            // Cars, players and blows can force a person off the way, where there may be a house.
            if (state.ActionState != ActionState.Entering && (next != destination.Value || pushed != default || isStill))
                step = Walls.Limit(step, place.Position);
            var drop = GroundAt(place.Position, destination) - place.Position.Y;
            step.Y = Math.Clamp(drop, -StepDown * Delta, StepDown * Delta);
            place.Position += step;
            var hasNewCorner = movement.SteeringTarget != null && distance > destination.Nearest + 1;
            if (destination.Nearest == 0 || hasNewCorner || distance < destination.Nearest - Progress)
                (destination.Nearest, movement.HeldUp) = (distance, 0);
            else
                movement.HeldUp += Delta;
        }

        /// <summary>Limits a step so that others don't push a person off the way into a wall.</summary>
        readonly Vector3 WithinWalls(Vector3 step, Vector3 place, in DestinationComponent way)
        {
            var from = Graph[way.PreviousDestinationNode].Position;
            var along = Flat(Graph[way.DestinationNode].Position - from);
            if (along.LengthSquared() < 1)
                return step;
            var right = Vector3.Normalize(new Vector3(along.Z, 0, -along.X));
            var (off, outwards) = (Vector3.Dot(place - from, right), Vector3.Dot(step, right));
            var width = MathF.Min(Graph[way.PreviousDestinationNode].Width, Graph[way.DestinationNode].Width);
            var beyond = MathF.Abs(off) - ToWall - width * WallByWidth;
            if (beyond <= 0)
                return step;
            // A person who cuts a corner may already be beyond the edge of the new way, and is moved back little by little.
            return step - right * ((off * outwards > 0 ? outwards : 0) + MathF.CopySign(MathF.Min(beyond, BackOnWay * Delta), off));
        }

        /// <summary>Returns the height of the ground: the road between the kerbs of a crosswalk is lower.</summary>
        readonly float GroundAt(Vector3 place, in DestinationComponent way)
        {
            if (!Graph.IsCrossing(way.PreviousDestinationNode, way.DestinationNode))
                return way.Value.Y;
            var from = Graph[way.PreviousDestinationNode].Position;
            var along = Flat(Graph[way.DestinationNode].Position - from);
            var at = Vector3.Dot(place - from, along) / along.Length();
            return way.Value.Y - (at > ToKerb && at < along.Length() - ToKerb ? KerbHeight : 0);
        }

        /// <summary>
        /// Returns the rotation to a direction by half-angle formulas, which are fast enough for thousands of people per frame.
        /// </summary>
        static Quaternion Facing(Vector3 way) =>
            new(0, MathF.CopySign(MathF.Sqrt(MathF.Max(1 - way.Z, 0) / 2), way.X), 0, MathF.Sqrt(MathF.Max(1 + way.Z, 0) / 2));

        static Vector3 Flat(Vector3 way) => way with { Y = 0 };
    }
}
