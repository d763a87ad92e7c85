using CitySim.Bridge;
using CitySim.Crowd.Bodies;
using CitySim.Damage;
using CitySim.Npcs;
using CitySim.Traffic;

namespace CitySim.Gameplay;

/// <summary>Lets the player of the small game and the companions get into a car and out again.</summary>
[UpdateIn<FrameStartGroup>(Place.Last)]
public sealed class PlayerInteractCarSystem : GameSystem
{
    /// <summary>Distance in metres beside the car where people get out.</summary>
    const float Aside = 1.5f;

    /// <summary>Distance in metres from a car within which the player can get in again.</summary>
    const float Reach = 4;

    /// <summary>Seconds after which an empty car is removed when nobody sees it.</summary>
    const double Forgotten = 30;

    readonly List<Entity> gone = [];
    Query cars = null!, passengers = null!, band = null!;

    /// <summary>
    /// Gets out of the current car, into the player's own car nearby, or into a car of the traffic. Returns false if there is none.
    /// </summary>
    public bool InteractCar()
    {
        if (World.CountOf<PlayerNpcComponent>() == 0)
            return false;
        var player = World.EntityOf<PlayerNpcComponent>();
        if (World.TryRead<InCarComponent>(player, out var seat))
        {
            ExitCar(seat.Car);
            return true;
        }
        if (FindOwn(World.Read<LocalTransform>(player).Position) is { IsNone: false } own)
            return EnterCar(player, own);
        var offered = World.Read<PlayerNpcComponent>(player).AvailableCar;
        return World.Exists(offered) && EnterCar(player, Convert(offered));
    }

    /// <summary>Lets the player and all companions get in.</summary>
    public bool EnterCar(Entity player, Entity car)
    {
        if (car.IsNone)
            return false;
        World.Write<PlayerCar>(car).HasDriver = true;
        Enter(player, car);
        var others = new List<Entity>();
        foreach (var rows in band)
            foreach (var i in rows)
                others.Add(rows.Entities[i]);
        others.ForEach(one => Enter(one, car));
        return true;
    }

    /// <summary>Notes that the car was left, so that it is removed later.</summary>
    internal void Leave(Entity car)
    {
        ref var left = ref World.Write<PlayerCar>(car);
        (left.HasDriver, left.LeftAt) = (false, Time.Now);
    }

    protected override void OnCreate()
    {
        Require<Config<GeneralSettingData>>();
        cars = Query().All<PlayerCar, LocalTransform>();
        passengers = Query().All<InCarComponent, LocalTransform>();
        band = Query().All<PlayerMobNpcComponent, AliveTag>().Absent<InCarComponent>();
    }

    protected override void OnUpdate()
    {
        foreach (var rows in cars)
            foreach (var i in rows)
            {
                ref readonly var car = ref rows.Read<PlayerCar>()[i];
                if (!car.HasDriver && Time.Now > car.LeftAt + Forgotten && !PoolEntitySystem.IsSeen(car.Car.Transform.Position))
                    gone.Add(rows.Entities[i]);
            }
        foreach (var rows in passengers)
            foreach (var i in rows)
                if (World.TryRead<LocalTransform>(rows.Read<InCarComponent>()[i].Car, out var place))
                    rows.Write<LocalTransform>()[i] = place;
        foreach (var car in gone)
            World.Destroy(car);
        gone.Clear();
    }

    /// <summary>Replaces a car of the traffic by one that the player can drive, with the same place, speed and health.</summary>
    Entity Convert(Entity car)
    {
        World.System<PlayerEnterCarStatePresenter>().LetDriverOut(car);
        var place = World.Read<LocalTransform>(car);
        var velocity = Vector3.Transform(Vector3.UnitZ, place.Rotation) * World.Read<SpeedComponent>(car).Value;
        var converted = PlayerCarSpawner.Spawn(World, World.Read<CarModelComponent>(car).Value, place, velocity,
            World.Read<HealthComponent>(car).Value);
        World.Destroy(car);
        return converted;
    }

    void Enter(Entity npc, Entity car)
    {
        World.Add(npc, new InCarComponent(car));
        if (World.Has<GPUSkinTag>(npc))
            World.Switch<GPUSkinTag>(npc, false);
    }

    void ExitCar(Entity car)
    {
        var leaving = new List<Entity>();
        foreach (var rows in passengers)
            foreach (var i in rows)
                if (rows.Read<InCarComponent>()[i].Car == car)
                    leaving.Add(rows.Entities[i]);
        foreach (var npc in leaving)
        {
            World.Remove<InCarComponent>(npc);
            if (World.Has<GPUSkinTag>(npc))
                World.Switch<GPUSkinTag>(npc, true);
            // The player gets out at the driver's door and the others on the other side.
            var side = World.Has<PlayerTag>(npc) ? new Vector3(-Aside, 0, 0) : new Vector3(Aside, 0, leaving.IndexOf(npc) - 1);
            ref var place = ref World.Write<LocalTransform>(npc);
            place.Position += Vector3.Transform(side, place.Rotation);
        }
        if (World.Exists(car))
            Leave(car);
    }

    Entity FindOwn(Vector3 place)
    {
        foreach (var rows in cars)
            foreach (var i in rows)
                if (!rows.Read<PlayerCar>()[i].HasDriver && Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place) < Reach)
                    return rows.Entities[i];
        return Entity.None;
    }
}
