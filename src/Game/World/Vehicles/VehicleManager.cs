using System.Diagnostics.CodeAnalysis;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Vehicles;

/// <summary>Creates, updates and removes the server's vehicles near the player.</summary>
public sealed class VehicleManager : BaseManager<VehicleManager>
{
    /// <summary>
    /// Vehicles that were left somewhere exist within this distance in metres from the player. For all other vehicles, <see
    /// cref="VehicleKind"/> sets the distance.
    /// </summary>
    const float LeftDistance = 250;

    /// <summary>A vehicle is removed this many metres farther away than it appears, so that it doesn't flicker at the border.</summary>
    const float Further = 20;

    /// <summary>Seconds between two updates of the parked copies that streets hide.</summary>
    const float KerbInterval = 0.25f;

    /// <summary>Distance in metres within which slow components run every frame.</summary>
    const float Near = 30;

    /// <summary>Seconds ahead of a moving vehicle for which colliders of the world are loaded.</summary>
    const float Ahead = 0.5f;

    /// <summary>Radius in metres of a vehicle's explosion.</summary>
    const float ExplosionRadius = 3;

    const string PlateSigns = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";

    static readonly List<ulong> gone = [];
    static readonly List<Color> colors = new(8);
    static readonly HashSet<ulong> givenUp = [];
    static readonly HashSet<int> faultyKinds = [];
    static Transform? parent;
    static ulong spawning;
    static bool canSpawn = true;
    static float kerbTimer;

    public static Dictionary<ulong, Vehicle> VehiclesList { get; } = [];

    public static VehicleRPC VehicleRPC { get; } = new();

    public static CarEngineBehavior CarEngineBehavior { get; private set; } = new();

    public static VehicleGroundMaterials VehicleGroundMaterials { get; private set; } = new();

    /// <summary>Parent of all vehicles, and of fallen wheels and parts.</summary>
    public static Transform Parent => parent.Alive() ?? (parent = new SceneObject("[VehicleManager]").Transform);

    /// <summary>Layers on which vehicles can stand.</summary>
    internal static int GroundLayers { get; private set; }

    public static bool Contains(ulong netId) => VehiclesList.ContainsKey(netId);

    public static bool TryQuery(ulong netId, [NotNullWhen(true)] out Vehicle? vehicle) =>
        VehiclesList.TryGetValue(netId, out vehicle) && vehicle.Alive() != null;

    /// <summary>Finds a vehicle by its id among the vehicles that players own.</summary>
    public static bool TryQueryWithUniqueId(ulong uniqueId, [NotNullWhen(true)] out Vehicle? vehicle)
    {
        foreach (var known in VehiclesList.Values)
            if (known.Alive() is { } alive && alive.Data?.VehicleOwner?.VehicleUniqueId == uniqueId)
            {
                vehicle = alive;
                return true;
            }
        vehicle = null;
        return false;
    }

    /// <summary>Adds all vehicles within this distance in metres to the list.</summary>
    public static void GetNearby(Vector3 position, float distance, List<Vehicle> list)
    {
        foreach (var known in VehiclesList.Values)
            if (known.Alive() is { } vehicle && Vector3.DistanceSquared(vehicle.Transform.Position, position) < distance * distance)
                list.Add(vehicle);
    }

    public static bool GetNearbyOne(Vector3 position, float distance, [NotNullWhen(true)] out Vehicle? vehicle)
    {
        vehicle = null;
        var nearest = distance * distance;
        foreach (var known in VehiclesList.Values)
            if (known.Alive() is { } candidate
                && Vector3.DistanceSquared(candidate.Transform.Position, position) is var away && away < nearest)
            {
                nearest = away;
                vehicle = candidate;
            }
        return vehicle != null;
    }

    public static void PlayHornSound(ulong netId)
    {
        if (TryQuery(netId, out var vehicle))
            vehicle.PlayHornSound();
    }

    /// <summary>Stops or allows the creation of vehicles. Stopped during teleports.</summary>
    public static void CanSpawnNew(bool value) => canSpawn = value;

    public static void ClearAll()
    {
        foreach (var vehicle in VehiclesList.Values)
            Remove(vehicle);
        VehiclesList.Clear();
        givenUp.Clear();
        CarSkidMarksManager.CleanSkidmarks();
    }

    /// <summary>Loads all templates in advance, because loading one while driving would delay frames.</summary>
    public static Task LoadTemplates() =>
        Task.WhenAll(ConfigLoader.VehicleBaseMap.Values.Select(static row => LoaderManager.LoadAssetAsync<Template>(row.prefab)));

    public static string GenerateRandomPlateNumber(int length, Random random) =>
        string.Create(length, random, static (signs, random) =>
        {
            foreach (ref var sign in signs)
                sign = PlateSigns[random.Next(PlateSigns.Length)];
        });

    protected override async Task OnInit()
    {
        Listen(SceneEvents.Crash, OnCrash);
        Listen(SceneEvents.Explosion, OnExplosion);
        GroundLayers = Layers.Mask("Grounds", "SmallBuildings", "Default", "Bricks");
        // All files load at the same time: one after the other, each would take a frame.
        var styles = DriverStyles.Load();
        var materials = LoaderManager.LoadAssetAsync<VehicleGroundMaterials>("Config/Vehicle/GroundMaterials.asset");
        CarEngineBehavior = await LoaderManager.LoadAssetAsync<CarEngineBehavior>("Config/Vehicle/VehicleCarEngineBehaviorConfig.asset")
            ?? new();
        await Task.WhenAll(styles, materials, CarSkidMarksManager.InitConfig());
        VehicleGroundMaterials = await materials ?? new();
    }

    protected override void OnShutdown() => ClearAll();

    protected override void OnUpdate(float deltaTime)
    {
        if (!PlayerManager.IsPlayerSpawned)
            return;
        foreach (var (id, vehicle) in VehiclesList)
            if (!DataManager.Vehicles.TryGetValue(id, out var data) || vehicle.IsDestroyed || IsFar(vehicle, data))
                gone.Add(id);
            else
                vehicle.Tick(deltaTime);
        foreach (var id in gone)
            if (VehiclesList.Remove(id, out var vehicle))
                Remove(vehicle);
        gone.Clear();
        KeepWallsNear();
        if ((kerbTimer -= deltaTime) <= 0)
            HideKerbCopies();
        NetEntityManager.ClassifyEntitiesByDistance(VehiclesList, Near * Near, float.MaxValue, frameCount: 10);
        if (canSpawn && spawning == 0)
            SpawnNext();
    }

    protected override void OnFixedUpdate()
    {
        foreach (var vehicle in VehiclesList.Values)
            if (vehicle.Alive() != null)
            {
                // The speed is measured before the step's forces are applied, because they only balance out over the whole step.
                vehicle.speed = vehicle.rb.Velocity.Length() * 3.6f;
                vehicle.FixedTick();
            }
        VehicleRPC.VehicleOrNpcCorrect_Call();
    }

    protected override void OnLateUpdate()
    {
        foreach (var vehicle in VehiclesList.Values)
            vehicle.Alive()?.LateTick();
    }

    /// <summary>Plays the collision, except for people hit by the local player's vehicle, which has been played already.</summary>
    static void OnCrash(CrashData crash)
    {
        if (!TryQuery(crash.SelfEntity, out var vehicle))
            return;
        if (crash.TargetEntity == 0 || TryQuery(crash.TargetEntity, out _))
            vehicle.VehicleCollisionHandlerComp.Show(crash);
        else if (NetEntityManager.TryQueryGameObject(crash.TargetEntity, out var struck) && !vehicle.IsPlayerInVehicle())
            vehicle.VehicleCollisionHandlerComp.SoundStrike(struck.Transform.Position + Vector3.UnitY, crash.Speed);
    }

    static void OnExplosion(ExplosionInfo explosion)
    {
        if (explosion.Position is { } place && TryQuery(explosion.MainEntity, out _))
            ExplosionComp.CreateExplosion(new Vector3(place.X, place.Y, place.Z), ExplosionRadius);
    }

    /// <summary>Loads the world's colliders around all vehicles that this client moves, so that they can't drive through houses.</summary>
    static void KeepWallsNear()
    {
        ColliderRender.Centers.Clear();
        foreach (var vehicle in VehiclesList.Values)
            if (vehicle.Alive() != null && vehicle.speed > 1 && !vehicle.rb.IsKinematic)
            {
                ColliderRender.Centers.Add(vehicle.Transform.Position);
                ColliderRender.Centers.Add(vehicle.Transform.Position + vehicle.rb.Velocity * Ahead);
            }
    }

    /// <summary>Removes a vehicle. If the local player sits in it, the player is put on the ground first.</summary>
    static void Remove(Vehicle? vehicle)
    {
        if (vehicle.Alive() is not { } leaving)
            return;
        if (PlayerManager.Controller.Alive() is { FsmComp.CurrentState: VehicleStateBase state } player
            && player.InteractCompNew.DrivingComp.DrivingVehicle == leaving)
            state.LoseVehicle();
        leaving.Dispose();
    }

    static float ReachOf(VehicleData data) =>
        IsOccupied(data) ? KindOf(data).OccupiedDistance
        : data.EditorInfo is { AssetFlag: 0 } ? KindOf(data).StandingDistance : LeftDistance;

    static VehicleKind KindOf(VehicleData data) => VehicleKind.Of(data.BaseInfo?.VehicleType ?? ConfigEnum.VehicleType.Car);

    /// <summary>Returns true if the vehicle can be removed. Moving vehicles and the player's own stay.</summary>
    static bool IsFar(Vehicle vehicle, VehicleData data) => vehicle.speed < 1 && !vehicle.IsPlayerInVehicle()
        && Vector3.Distance(vehicle.Transform.Position, Center) > ReachOf(data) + Further;

    static void HideKerbCopies()
    {
        kerbTimer = KerbInterval;
        TakenOut.Numbers.RemoveWhere(static number => number > 0);
        foreach (var (id, data) in DataManager.Vehicles)
            if (data.EditorInfo is { } info && (info.AssetFlag != 0 || VehiclesList.ContainsKey(id)))
                TakenOut.Numbers.Add((int)info.LevelEntity);
        TakenOut.Numbers.Remove(0);
    }

    /// <summary>
    /// Centre of the area with loaded colliders. In scenes without streaming, such as homes and shops, it is the player's position.
    /// </summary>
    static Vector3 Center => StreamingSceneManager.curSceneFilePath == null && PlayerManager.PlayerTransform.Alive() is { } player
        ? player.Position : StreamingSceneManager.WorldColliderCenterPosition;

    /// <summary>Creates the nearest missing vehicle, one at a time, if the ground below it has loaded.</summary>
    static void SpawnNext()
    {
        if (VehiclesList.Count >= DataManager.Vehicles.Count)
            return;
        var center = Center;
        VehicleData? next = null;
        var nearest = float.MaxValue;
        foreach (var (id, data) in DataManager.Vehicles)
            if (data is { BaseInfo: not null, Transform: { } place }
                && Vector3.Distance(place.Position, center) is var away && away < nearest
                && away <= ReachOf(data) && !VehiclesList.ContainsKey(id) && !givenUp.Contains(id)
                && (KindOf(data).Floats || HasGround(place.Position)))
                (next, nearest) = (data, away);
        if (next != null)
            Spawn(next.EntityId, next, next.BaseInfo!.VehicleBaseId).Forget();
    }

    static bool IsOccupied(VehicleData data)
    {
        if (data.VehicleStatus?.SeatList is { } seats)
            foreach (var seat in seats)
                if (seat is { PassengerId: not 0 })
                    return true;
        return false;
    }

    static bool HasGround(Vector3 place) =>
        PhysicsWorld.Ray(place + Vector3.UnitY * Vehicle.GroundProbe, -Vector3.UnitY, out _, 1000, GroundLayers);

    /// <summary>Creates a vehicle. If that fails, it isn't tried again, and the table row is logged once.</summary>
    static async Task Spawn(ulong id, VehicleData data, int baseId)
    {
        spawning = id;
        SceneObject? body = null;
        try
        {
            body = !ConfigLoader.VehicleBaseMap.TryGetValue(baseId, out var row) ? null : await LoaderManager.InstantiateAsync(row.prefab,
                data.Transform!.Position, Angles.ToRotation(data.Transform.EulerAngle), Vector3.One, Parent);
            if (body == null)
                throw new InvalidDataException("no template");
            if (!IsThere())
            {
                body.Destroy();
                return;
            }
            var vehicle = body.GetOrAdd<Vehicle>();
            vehicle.vehicleConfigId = baseId;
            await vehicle.Init(data);
            if (!IsThere() || !VehiclesList.TryAdd(id, vehicle))
            {
                vehicle.Dispose();
                return;
            }
            Paint(vehicle, data.BaseInfo!);
            vehicle.IsFake = false;
        }
        catch (Exception fault)
        {
            givenUp.Add(id);
            VehiclesList.Remove(id);
            body.Alive()?.Destroy();
            if (faultyKinds.Add(baseId))
                MLog.Error?.Log(LogModule.Vehicle + $"VehicleManager.Spawn: vehicles of row {baseId} can't be created: {fault.Message}");
        }
        finally
        {
            spawning = 0;
        }

        bool IsThere() => DataManager.Vehicles.GetValueOrDefault(id) == data && !data.IsDisposed;
    }

    /// <summary>
    /// Sets the colours and the number plate. If the server names none, they depend on the entity id, so that all clients choose the same.
    /// </summary>
    static void Paint(Vehicle vehicle, VehicleBaseInfoData info)
    {
        var random = new Random((int)(vehicle.NetId % 19260817));
        colors.Clear();
        foreach (var color in info.ColorList)
            colors.Add(new Color(color.X / 255, color.Y / 255, color.Z / 255, 1));
        if (colors.Count == 0 && vehicle.VehicleColorLists.Count > 0)
            colors.AddRange(vehicle.VehicleColorLists[random.Next(vehicle.VehicleColorLists.Count)].colorList);
        if (colors.Count > 0)
            vehicle.VehicleAppearanceComp.InitVehicleTestColor(colors);
        var number = string.IsNullOrEmpty(info.LicenseNember) ? GenerateRandomPlateNumber(6, random) : info.LicenseNember;
        foreach (var plate in vehicle.VehiclePrefabConfig.LicensePlate)
            plate.Alive()?.SetPlateNumber(number);
    }
}
