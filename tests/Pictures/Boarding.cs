/*
 * Plays short scripts of keys and events around a car and checks that the player ends in the
 * expected state. Play carries out the words of a script one second at a time and acts as the
 * server for the car; Check then compares parent, motor, camera, input and height with the state
 * reached. Three further checks cover traffic, another player and unknown vehicles. Faults are
 * gathered as text and reported together. Play must clean up after a case, because the cases share
 * the player, the walls list and ParkedCar.Refuses.
 */
using CitySim.Damage;
using CitySim.Traffic;
using Engine.Entities;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Whatever happens while the player gets into or out of a car, the player ends on foot or on the seat, with working keys and camera.
/// </summary>
public sealed class Boarding
{
    /// <summary>Name of the case, the keys pressed and events in each second, and the player's state at the end.</summary>
    static readonly (string Case, string Steps, Type End)[] cases =
    [
        ("free", "F - - - - -", typeof(DrivingCarState)),
        ("pushed to the other side on the way", "before F pushed - - - - - - - -", typeof(DrivingCarState)),
        ("he turns his back on it", "away F - - -", typeof(MoveState)),
        ("from the kerb, with a wall at the driver's door", "kerb wall F - - - - - - -", typeof(DrivingCarState)),
        ("from the kerb, in a row without a gap", "kerb row F - - - - - - - -", typeof(DrivingCarState)),
        ("from the kerb, with walls all round it", "kerb walls F - - -", typeof(MoveState)),
        ("taken", "taken F - - -", typeof(MoveState)),
        ("taken on the way", "F taken - - - -", typeof(MoveState)),
        ("locked", "locked F - - - -", typeof(MoveState)),
        ("refused", "refused F - - - - -", typeof(MoveState)),
        ("he changes his mind on the way", "F A - -", typeof(MoveState)),
        ("it vanishes before he is in", "F - - gone - -", typeof(MoveState)),
        ("it vanishes while he drives", "F - - - - - gone - -", typeof(MoveState)),
        ("out again", "F - - - - - - F - - - -", typeof(MoveState)),
        ("it sinks", "F - - - - - sea sunk - -", typeof(SwimmingState)),
        ("somebody wrecks it before he is in", "F wrecked", typeof(MoveState)),
        ("somebody wrecks it while he rides along, before he is in", "G wrecked", typeof(MoveState)),
        ("somebody wrecks it, but not him", "F - - - - - wrecked - -", typeof(MoveState)),
        ("out with a wall at the door", "F - - - - - wall F - - - - -", typeof(MoveState)),
        ("no room at all", "F - - - - - walls F - - -", typeof(DrivingCarState)),
        ("along", "G - - - - - -", typeof(PassengerCarState)),
        ("along and out again", "G - - - - - - F - - - -", typeof(MoveState)),
        ("along, and then to the wheel", "G - - - - - - moved - -", typeof(DrivingCarState)),
        ("he was there before the line broke", "seated - -", typeof(DrivingCarState)),
        ("the server takes him out", "seated - - out -", typeof(MoveState)),
        ("he dies at the wheel and rises again", "F - - - - - dead - alive - -", typeof(MoveState)),
        ("out of the traffic", "traffic - - - - -", typeof(DrivingCarState)),
        ("out of the traffic, refused", "refused traffic - -", typeof(MoveState)),
        ("out of the traffic, but he dies", "traffic dead - alive - -", typeof(MoveState)),
        ("somebody needs him elsewhere", "F - - - - - forced - -", typeof(MoveState)),
        ("somebody needs him elsewhere on the way", "before F forced - - - - - - -", typeof(MoveState)),
        ("somebody needs him elsewhere before he is in", "F - forced - - - - -", typeof(MoveState)),
        ("he dies on the roof and rises again", "G - - - - - - E dead - alive - -", typeof(MoveState)),
        ("somebody needs him down from the roof", "G - - - - - - E forced - -", typeof(MoveState)),
        ("a teleport takes him off the roof", "G - - - - - - E teleported - -", typeof(MoveState)),
        ("the server takes him off the roof", "seated - - E - out - -", typeof(MoveState)),
        ("the car vanishes under him", "G - - - - - - E gone - -", typeof(MoveState)),
        ("he dies while he gets out", "F - - - - - - F dead - alive - -", typeof(MoveState)),
        ("on the roof and in again", "G - - - - - - E - E - -", typeof(PassengerCarState)),
    ];

    /// <summary>
    /// Filled by Wall and by the sea step; Play destroys the objects and empties the list after a
    /// case, or they would stand in the way of later ones.
    /// </summary>
    readonly List<SceneObject> walls = [];

    [Fact]
    public void The_player_ends_on_foot_or_on_the_seat_without_faults()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Stage.IsUnseen = true;
        TestGround.Box(new(0, -0.5f, 0), new(400, 1, 40), 0x6B6E7A);
        TestGround.Enter(content, new Vector3(0, 0.1f, 0));
        var faults = new List<string>();
        // The cases stand 12 m apart from x = -160 to 164, within the 400 m of ground. Index 28
        // starts again at -160, which works because Play has removed the first car and its walls.
        for (var i = 0; i < cases.Length; i++)
            if (Play(cases[i].Steps, new Vector3(i % 28 * 12 - 160, 0, 0)) is var (end, faulty) && (end != cases[i].End || faulty != ""))
                faults.Add($"{cases[i].Case}: {end.Name} instead of {cases[i].End.Name}. {faulty}");
        if (!IsOfferedLater())
            faults.Add("A car of the traffic isn't offered to a player who stood beside it before the controls opened.");
        // A null state, for a player that PedManager doesn't know, counts as a fault too.
        if (FindNeighbour() is var state and not PedPassengerCarState)
            faults.Add($"The player who was already in the car is in {state}.");
        // One is expected: the second vehicle with the same unknown row must not be logged again,
        // and -1 fails as well.
        if (MeetUnknown() is var told && told != 1)
            faults.Add($"Two vehicles of an unknown kind were logged {told} times.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Returns how often the log names an unknown kind of vehicle after two of them were announced, or -1 if one of them appears. The known
    /// vehicle that follows must still appear.
    /// </summary>
    static int MeetUnknown()
    {
        var (folder, usual) = (Directory.CreateTempSubdirectory(), DataFolder.Path);
        // The path changes before the log is opened and is put back after it is closed; the folder
        // is deleted last.
        DataFolder.Path = folder.FullName;
        MLog.Init(true, Core.Logging.LogLevel.Error);
        var place = TestGround.Player.Transform.Position with { Z = 8 };
        DataManager.UpdateFrameData(new FrameDataUpdate { Vehicles = { Unknown(900), Unknown(901) } }, false);
        new ParkedCar(1, place + new Vector3(6, 0.05f, 0), 0).Remove();
        // 999 is the VehicleBaseId that Unknown gives to both vehicles.
        var told = MLog.LastLines(50).Count(static line => line.Contains("row 999"));
        MLog.Destroy();
        MLog.Active(false);
        DataFolder.Path = usual;
        folder.Delete(true);
        return VehicleManager.Contains(900) || VehicleManager.Contains(901) ? -1 : told;

        VehicleDataUpdate Unknown(ulong id) => new()
        {
            EntityId = id, BaseInfo = new VehicleBaseInfo { VehicleBaseId = 999 },
            Transform = new TransformSnapShot { Position = new() { X = place.X, Z = place.Z }, Rotate = new() },
            DestructibleInfo = new DestructibleObjectStatus { CanUse = true },
        };
    }

    /// <summary>Returns whether a car of the traffic is offered if the controls open after the simulation has found it.</summary>
    static bool IsOfferedLater()
    {
        var world = DefaultWorldUtils.CreateWorld();
        using var simulation = new SimulationLoop(world);
        var car = world.Create();
        world.Add(car, new LocalTransform(TestGround.Player.Transform.Position + new Vector3(2, 0, 0), Quaternion.Identity));
        world.Add(car, new BoundsComponent(default, new Vector3(0.9f, 0.7f, 2.2f)));
        world.Add(car, new HealthComponent(100));
        world.Add(car, new CarConfigIdComponent(1));
        world.Add<SpeedComponent>(car);
        world.Add<TrafficTag>(car);
        // The simulation gets 0.2 s to find the car, 2 m beside the player, before there is an
        // offer. No time passes after that, so Shown can come only from the calls below.
        TestGround.Hold("", 0.2);
        var isOffered = false;
        var offer = new TrafficCarOffer();
        offer.Shown += () => isOffered = true;
        offer.Begin();
        offer.ShowAgain();
        offer.End();
        DefaultWorldUtils.DisposeWorld();
        return isOffered;
    }

    /// <summary>Returns the state of another player of whom the server has only said that he sits in a car.</summary>
    static PedStateBase? FindNeighbour()
    {
        const uint him = 500;
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 8), 0);
        TestGround.WaitFor(PedManager.CreateInstance());
        // This update is the first word about him: driving, in this car, on seat 1. None came
        // before it that had him on foot, so his state must follow from it alone.
        DataManager.UpdateFrameData(new FrameDataUpdate
        {
            Players =
            {
                new PlayerDataUpdate
                {
                    EntityId = him, BaseInfo = new HumanBaseInfo { Id = him, RoleId = him, Gender = 1, Name = "Bo" },
                    Transform = new TransformSnapShot { Position = new(), Rotate = new() },
                    PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = car.Entity, VehicleSeatIndex = 1 },
                },
            },
        }, false);
        TestGround.Hold("", 2);
        return PedManager.Query(him)?.FsmComp.CurrentState;
    }

    (Type End, string Faults) Play(string steps, Vector3 place)
    {
        var player = TestGround.Player;
        // The start is on foot, 2.6 m to the left of the car and 1.6 m behind its middle; steps
        // such as before or kerb move him elsewhere.
        player.Motor.SetPositionAndRotation(place + new Vector3(-2.6f, 0.05f, -1.6f), Quaternion.Identity);
        var car = new ParkedCar(1, place + new Vector3(0, 0.05f, 0), 0);
        // The car is told these values four times a second; most steps about the car change them
        // and leave the telling to the loop below. A driver of 0 means that nobody else has taken
        // it.
        var (driver, isLocked, isGone, isMoved, isSunk) = (0ul, false, false, false, false);
        foreach (var step in steps.Split(' '))
        {
            // A step that isn't listed here, such as a dash or a key, passes through without
            // effect and just takes its second.
            switch (step)
            {
                case "away":
                    player.SetRotation(Angles.ToRotation(new Vector3(0, -90, 0)));
                    break;
                case "before":
                    player.Motor.SetPositionAndRotation(place + new Vector3(1, 0.05f, 3.6f), Angles.ToRotation(new Vector3(0, 180, 0)));
                    break;
                case "kerb":
                    player.Motor.SetPositionAndRotation(place + new Vector3(2.4f, 0.05f, 0.5f), Angles.ToRotation(new Vector3(0, -90, 0)));
                    break;
                case "row":
                    // Turned by 90 degrees, the walls lie across, 2.6 m before and behind the
                    // car's middle, and bar the short way round its ends.
                    Wall(place + new Vector3(0, 1, 2.6f), 90);
                    Wall(place + new Vector3(0, 1, -2.6f), 90);
                    break;
                case "pushed":
                    player.Motor.SetPositionAndRotation(place + new Vector3(1.5f, 0.05f, 0.8f), Quaternion.Identity);
                    break;
                case "taken":
                    driver = 99;
                    break;
                case "locked":
                    isLocked = true;
                    break;
                case "refused":
                    ParkedCar.Refuses = true;
                    break;
                case "gone":
                    // The flag keeps Tell and the second Remove away from a car that is no longer
                    // there.
                    isGone = true;
                    car.Remove();
                    break;
                case "wall":
                    Wall(place + new Vector3(-1.6f, 1, 0));
                    break;
                case "walls":
                    Wall(place + new Vector3(-1.6f, 1, 0));
                    Wall(place + new Vector3(1.6f, 1, 0));
                    Wall(place + new Vector3(0, 1, 3), 90);
                    Wall(place + new Vector3(0, 1, -3), 90);
                    break;
                case "sea":
                    // The water reaches from the ground to 1.6 m, and goes into walls so that it
                    // is cleared away with them.
                    walls.Add(TestGround.Box(place + new Vector3(0, 0.8f, 0), new(9, 1.6f, 9), layer: "Water"));
                    break;
                case "sunk" or "wrecked":
                    // Both words report the car as dead. The sea step makes the difference: the
                    // player ends up swimming instead of on foot.
                    isSunk = true;
                    break;
                case "seated" or "out":
                    // Here the server alone puts him in or takes him out, with no key pressed and
                    // no walk to the door. The seat index is left at 0, the wheel.
                    PlayHud.Tell(new PlayerDataUpdate
                        { EntityId = 1, PersonStatus = new() { IsDriving = step == "seated",
                            DriveVehicleId = step == "seated" ? car.Entity : 0 } });
                    break;
                case "dead" or "alive":
                    PlayHud.Tell(new PlayerDataUpdate { EntityId = 1, Status = new() { IsDead = step == "dead" } });
                    break;
                case "traffic":
                    // GiveAway answers within Ask, so it can be unsubscribed straight after and
                    // doesn't answer in later cases.
                    MetrovaEvent.Subscribe(CityEvents.PlayerEnterCar, GiveAway);
                    new TrafficCarOffer().Ask();
                    MetrovaEvent.Unsubscribe(CityEvents.PlayerEnterCar, GiveAway);
                    break;
                case "moved":
                    // From now on the car reports him on seat 0, the wheel, whatever seat he took.
                    isMoved = true;
                    break;
                case "forced":
                    EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
                    break;
                case "teleported":
                    player.FsmComp.ChangeState<MoveState>();
                    break;
            }
            for (var part = 0; part < 4; part++)
            {
                // The report goes out before each quarter of a second. Another driver, 99, takes
                // precedence; otherwise the player, 1, is named while he is seated or in
                // SurfCarState, and 0 when he is neither. The seat reported is his own
                // SittingPosition, so the server confirms him where he sits.
                if (!isGone)
                    car.Tell(driver != 0 ? driver : player.FsmComp.CurrentState is SeatedStateBase or SurfCarState ? 1ul : 0, isLocked,
                        at: isMoved ? 0 : (int)player.InteractCompNew.DrivingComp.SittingPosition, isDead: isSunk);
                // A key is held for the first quarter only, which makes it a short press and not a
                // hold for the whole second.
                TestGround.Hold(part == 0 && step is "F" or "G" or "A" or "E" ? step : "", 0.25);
            }
        }
        // State and faults are read before the cleaning up, which can change both.
        var end = player.FsmComp.CurrentState!.GetType();
        var faults = Check(player, isSeated: player.FsmComp.CurrentState is SeatedStateBase);
        // A player still on a seat is sent out before the car goes, so that the next case begins
        // on foot.
        if (player.FsmComp.CurrentState is SeatedStateBase)
            EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
        PlayHud.Tell(new PlayerDataUpdate { EntityId = 1, PersonStatus = new() });
        if (!isGone)
            car.Remove();
        // Refuses is static and would carry over to the next case.
        ParkedCar.Refuses = false;
        walls.ForEach(static wall => wall.DestroyNow());
        walls.Clear();
        TestGround.Hold("", 1.2);
        return (end, faults);
    }

    /// <summary>Answers at once, as the city's simulation would.</summary>
    static void GiveAway(CityEvents.TakenCar take) => take(1, default, default, [(new(255, 0, 0), default)]);

    /// <summary>Returns the faults of the player's state: he must be able to do all that he could before.</summary>
    static string Check(PlayerController player, bool isSeated)
    {
        var faults = new List<string>();
        // Read from left to right, this is (Parent == null) == isSeated: it is a fault to have no
        // parent on a seat, or to have one on foot.
        if (player.Transform.Parent == null == isSeated)
            faults.Add("The player is attached to the wrong object.");
        if (player.Motor.IsEnabled == isSeated)
            faults.Add("The player's motor is in the wrong state.");
        // In the same way, (Vehicle != null) != isSeated demands a filmed vehicle just while he is
        // seated.
        if (CameraManager.CurrentMode != (isSeated ? CameraMode.Vehicle : CameraMode.ThirdPerson)
            || FilmedPlayer.Vehicle != null != isSeated)
            faults.Add($"The camera is in mode {CameraManager.CurrentMode}.");
        if (InputManager.CurrentModeNames.Last() != (isSeated ? "VehicleMode" : "DefaultMode"))
            faults.Add("The input mode is " + InputManager.CurrentModeNames.Last());
        if (InputManager.IsDriving != isSeated || player.InteractCompNew.DrivingComp.IsDriving != isSeated)
            faults.Add("The player wrongly counts as driving or as on foot.");
        // The ground is at 0, so a greater height means that he was left in the air or on
        // something, and a lower one that he fell through.
        if (Math.Abs(player.Transform.Position.Y) > 0.3f)
            faults.Add($"The player is at {player.Transform.Position:0.0}.");
        // No faults give an empty string, which the test takes as success.
        return string.Join(' ', faults);
    }

    /// <summary>
    /// The box is 0.3 m thick, 2 m high and 8 m long along z; a turn of 90 lays it along x. With 1
    /// as the height of its middle it stands on the ground.
    /// </summary>
    void Wall(Vector3 place, float turn = 0) => walls.Add(TestGround.Box(place, new(0.3f, 2, 8), angles: new(0, turn, 0)));
}
