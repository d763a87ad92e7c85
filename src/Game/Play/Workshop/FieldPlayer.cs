using System.Numerics;
using CitySim.Gameplay;
using CitySim.Npcs;
using CitySim.Traffic;
using Engine.Drawing;
using Engine.Entities;
using Engine.Input;

namespace Veyra.Play.Workshop;

/// <summary>
/// A player who walks and drives on test grounds. It uses the simplified player of the city's simulation: F enters and leaves a vehicle,
/// the number keys select guns, and the mouse turns the camera.
/// </summary>
sealed class FieldPlayer : Behaviour
{
    /// <summary>Distance of the camera from the player in metres.</summary>
    const float Near = 4.5f;

    /// <summary>Distance of the camera from the player's vehicle in metres.</summary>
    const float Far = 9;

    /// <summary>Seconds without mouse movement after which the camera turns forward while driving.</summary>
    const double Pause = 1.5;

    /// <summary>Rate per second at which the camera turns forward while driving.</summary>
    const float Following = 2.5f;

    static readonly Vector3 head = new(0, 1.6f, 0);

    readonly PlayerMotionInput input = new();
    EntityWorld world = null!;
    PlayerSession session = null!;
    Entity player;
    Vector2 look = new(12, 0);
    double lookedAt;

    /// <summary>Speed of the vehicle in km/h.</summary>
    internal int Speed => Car is { } car ? (int)(MathF.Abs(car.Car.Speed) * 3.6f) : 0;

    /// <summary>Position of the on-screen stick.</summary>
    internal static Vector2 Thumb { get; set; }

    PlayerCar? Car => world != null && world.TryRead<InCarComponent>(player, out var seat)
        && world.TryRead<PlayerCar>(seat.Car, out var car) ? car : null;

    /// <summary>Puts the player into a city, with the weapons and the car from an earlier one if there was any.</summary>
    internal void Enter(EntityWorld city, Vector3 place, GlobalSessionPlayerData? before = null)
    {
        world = city;
        world.SetConfig(new GeneralSettingData());
        (world.System<PlayerInputSystem>().Input, world.System<PlayerVehicleInputSystem>().Input) = (input, input);
        session = new PlayerSession(world);
        if (before == null)
            session.Begin(new PlayerSpawnDataConfig());
        else
            session.Resume(before);
        var triggers = world.System<PlayerEnterTriggerSystem>();
        triggers.Handlers[TriggerType.Item] = new ItemTrigger(world, session);
        triggers.Handlers[TriggerType.LoadScene] = new LoadSceneTrigger(world, session, scene =>
            MetrovaEvent.SendEvent(CityEvents.LoadScene, scene, share =>
            {
                if (share >= 1 && this.Alive() != null && DefaultWorldUtils.DefaultWorld is { } next && next != world)
                    Enter(next, place, session.CurrentSessionData);
            }));
        player = PlayerCitySpawner.Spawn(world, session, place, Quaternion.Identity);
        Cursor.Lock = CursorLock.Locked;
    }

    /// <summary>Puts the player into a new vehicle of the given model. Returns false if the model doesn't exist.</summary>
    internal bool PutCar(int model, Vector3 place)
    {
        var cars = world.System<PlayerInteractCarSystem>();
        var last = world.TryRead<InCarComponent>(player, out var seat) ? seat.Car : Entity.None;
        if (PlayerCarSpawner.Spawn(world, model, new LocalTransform(place, Quaternion.Identity)) is not { IsNone: false } car)
            return false;
        if (!last.IsNone)
            world.Destroy(last);
        look.Y = 0;
        return cars.EnterCar(player, car);
    }

    /// <summary>Replaces the vehicle by the next model of the traffic and returns its number.</summary>
    internal int NextCar(int model, Vector3 place)
    {
        var models = new SortedSet<int>();
        foreach (var rows in world.Query().All<TrafficTemplate, TemplateTag, CarModelComponent>().WithTemplates())
            foreach (var i in rows)
                if (rows.Read<TrafficTemplate>()[i].Kind is { Bogie: 0, Paints.Length: > 0 })
                    models.Add(rows.Read<CarModelComponent>()[i].Value);
        var next = models.Where(other => other > model).DefaultIfEmpty(models.Min).First();
        PutCar(next, place);
        return next;
    }

    protected override void Update()
    {
        if (world == null || Devices.IsTyping)
            return;
        input.MoveVector = Thumb;
        if (Devices.IsPressed(Key.F) && !world.System<PlayerEnterTriggerSystem>().Accept())
            world.System<PlayerInteractCarSystem>().InteractCar();
        for (var number = 0; number <= 9; number++)
            if (Devices.IsPressed(number == 0 ? Key.Digit0 : (Key)((int)Key.Digit1 + number - 1)))
                session.TryToSelectWeapon(session.CurrentSessionData.Characters[0], number);
    }

    protected override void LateUpdate()
    {
        if (world == null || !world.Exists(player) || Camera.Main?.Transform is not { } eye)
            return;
        LookAround();
        var car = Car?.Car.Transform;
        var place = (car?.Position ?? world.Read<LocalTransform>(player).Position) + head;
        var rotation = Angles.ToRotation(new Vector3(look.X, look.Y, 0));
        eye.SetPose(place - Vector3.Transform(Vector3.UnitZ, rotation) * (car == null ? Near : Far), rotation);
    }

    protected override void OnDestroy() => Cursor.Lock = CursorLock.Free;

    void LookAround()
    {
        var stick = Devices.Pads.Count > 0 && Devices.Pads[0].RightStick is var push && push.Length() > 0.15f
            ? push * 120 * Time.Delta : default;
        var turn = Devices.MouseMovement * 0.12f + stick;
        if (turn != default)
            lookedAt = Time.Now;
        look = new Vector2(Math.Clamp(look.X - turn.Y, -10, 80), look.Y + turn.X);
        if (Car is { } car && Time.Now > lookedAt + Pause && car.Car.Speed > 1)
            look.Y += Angles.Difference(look.Y, Angles.FromRotation(car.Car.Transform.Rotation).Y) * MathF.Min(Following * Time.Delta, 1);
    }
}
