using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Manages the vehicles that players own and their spaces in garages. A vehicle that is called waits at a kerb until it is no longer
/// needed. Its colours, parts and damage are stored, so it returns in the same condition.
/// </summary>
sealed partial class Garages : Feature
{
    /// <summary>Row of the table VehicleBase for the car that every player gets once.</summary>
    const int Compact = 2;

    /// <summary>Number that stands for the car <see cref="Compact"/> in the list of gifts.</summary>
    const int CompactAsGift = -2;

    /// <summary>Row of the table House for the garage that all players share.</summary>
    internal const int EverybodysHouse = 1;

    /// <summary>Size of the range of vehicle numbers that each role has.</summary>
    const uint Numbers = 64;

    /// <summary>Maximum distance in metres to the kerb at which a called vehicle waits.</summary>
    const float Farthest = 120;

    /// <summary>Minimum distance in metres between any player and the kerb at which a called vehicle waits.</summary>
    const float Nearest = 4;

    /// <summary>Radius in metres around the waiting place of a called vehicle that must be free of other vehicles.</summary>
    const float Room = 5.5f;

    /// <summary>Maximum distance in metres from a garage door to park there.</summary>
    const float AtDoor = 25;

    /// <summary>Maximum speed in metres a second for parking at a garage door.</summary>
    const float Slow = 3;

    /// <summary>Maximum distance in metres from the middle of a car to open its trunk.</summary>
    const float AtCar = 6;

    /// <summary>Frames between two times at which the condition of all vehicles in scenes is stored.</summary>
    const int NoteInterval = 30;

    /// <summary>Owned vehicles that stand in a scene, by number: in the city, or in the garage of a visited home.</summary>
    readonly Dictionary<uint, StandingVehicle> standing = [];

    /// <summary>Time at which each role last called a vehicle, in seconds on the server's clock.</summary>
    readonly Dictionary<ulong, double> brought = [];
    int frame;

    public Garages(GameServer server) : base(server)
    {
        Answer(SceneCmd.GetAllSelfVehicle, (Citizen citizen, GetAllSelfVehicleReq _) => List(citizen));
        Answer(SceneCmd.VehicleHouseInfoReq, (Citizen citizen, VehicleHouseInfoReq _) => SpacesOf(citizen));
        Answer(SceneCmd.CallUpVehicle, (Citizen citizen, CallUpVehicleReq request) => Bring(citizen, request.UniqueId));
        Answer(SceneCmd.InsuranceVehicle, (Citizen citizen, InsuranceVehicleReq request) => Mend(citizen, request.VehicleUnique));
        Answer(SceneCmd.RefitVehicleAppendix, Refit);
        Answer(SceneCmd.VehicleEnterParking, Park);
        Answer(SceneCmd.DriveToPossession, DriveIn);
    }

    double Pause => Server.Tables.Setting.callVehicleCd;

    Ledger Ledger => Server.Features.Get<Ledger>();

    internal override void Enter(Citizen citizen)
    {
        if (Server.Tables.VehicleBase.ContainsKey(Compact))
            Server.Features.Get<Gifts>().Give(citizen, CompactAsGift, () =>
            {
                if (FreeSpots(citizen.Goods, EverybodysHouse).Length == 0)
                    return false;
                Ledger.Change(citizen.Role.Id, goods => Add(goods, citizen.Role.Id, Compact, EverybodysHouse, 0x3FA7A0));
                return true;
            });
    }

    /// <summary>Adds a new vehicle in a free space of a garage. Throws if there is none.</summary>
    internal void Add(GoodsDraft goods, ulong role, int kind, int house, params IEnumerable<int> colors)
    {
        var first = (uint)role * Numbers;
        var number = Enumerable.Range(1, (int)Numbers - 1).Select(i => first + (uint)i)
            .FirstOrDefault(number => goods.Now.FindVehicle(number) == null);
        if (FreeSpots(goods.Now, house) is not [var spot, ..] || number == 0)
            throw new RefusedException("The garage has no free space.", Refusal.GarageFull);
        goods.Now = goods.Now with
        {
            Vehicles = goods.Now.Vehicles.Add(new OwnedVehicle(number, kind, ProductOf(kind))
            {
                Plate = Vehicle.PlateOf((int)number), Colors = [.. colors], House = house, Spot = spot,
                Parts = [.. Server.Tables.VehicleBase.GetValueOrDefault(kind)?.defaultAppendix ?? []],
            }),
        };
    }

    int ProductOf(int kind) => Server.Tables.VehicleProduct.Values
        .FirstOrDefault(product => Server.Tables.Vehicle.GetValueOrDefault(product.vehicleBase)?.vehicleType == kind)?.id ?? 0;

    /// <summary>Tells whether the player is near one of the player's own vehicles, or sits in it.</summary>
    internal bool IsAtOwn(Citizen citizen, float metres = AtCar) => standing.Values.Any(one => one.Role == citizen.Role.Id
        && !one.Vehicle.IsGone && one.Vehicle.Scene == citizen.Scene
        && Vector3.Distance(one.Vehicle.Place, citizen.Role.Place) < metres);

    /// <summary>
    /// Returns the number of the car that the player has called last, among those that can be taken into a loot run; 0 if there is none.
    /// </summary>
    internal uint LastCarOf(Citizen citizen) =>
        standing.Values.LastOrDefault(one => one.Role == citizen.Role.Id && CanBring(citizen, one.Number))?.Number ?? 0;

    /// <summary>Tells whether the player owns this car, it still drives, and nobody sits in it. Only cars have a trunk.</summary>
    internal bool CanBring(Citizen citizen, uint number) => citizen.Goods.FindVehicle(number) is { IsWreck: false } own && !IsUsed(number)
        && Server.Tables.VehicleBase.GetValueOrDefault(own.Kind)?.vechicleType == ConfigEnum.VehicleType.Car;

    /// <summary>Puts a locked car into a scene, so that the player can use its trunk there.</summary>
    internal void BringTrunk(Citizen citizen, uint number, Scene scene, Vector3 place, float turn) =>
        BringTo(citizen, Find(citizen, number), scene, place, turn).Lock();

    /// <summary>Tells whether somebody sits in the vehicle, or has a seat reserved.</summary>
    internal bool IsUsed(uint number) =>
        standing.TryGetValue(number, out var one) && !one.Vehicle.IsGone && Array.Exists(one.Vehicle.Seats, static seat => seat.Role != 0);

    /// <summary>
    /// Releases a vehicle that was sold. In the street it stays until nobody needs it any more; from the garage of a home it disappears,
    /// since the next vehicle needs the space.
    /// </summary>
    internal void Release(uint number)
    {
        Arrange();
        if (!standing.Remove(number, out var one))
            return;
        one.Vehicle.Tell(static update => update.OwnerInfo = new VehicleOwnerProto());
        if (one.Vehicle.Scene is Home home)
            home.Entities.Remove(one.Vehicle);
    }

    /// <summary>Moves all vehicles from the garage of one home to that of another. Throws if there are too few spaces.</summary>
    internal void Move(GoodsDraft goods, int from, House to)
    {
        var moving = goods.Now.Vehicles.Where(vehicle => vehicle.House == from).ToArray();
        var free = FreeSpots(goods.Now.Vehicles, to.id);
        if (moving.Length > free.Length)
            throw new RefusedException("The garage of the new home is too small for the player's vehicles.", Refusal.TooSmall);
        for (var i = 0; i < moving.Length; i++)
        {
            var spot = free[i];
            goods.Change(moving[i].Number, vehicle => vehicle with { House = to.id, Spot = spot });
        }
    }

    List<int> SpotsOf(int house) =>
        Server.Tables.Garage.GetValueOrDefault(Server.Tables.House.GetValueOrDefault(house)?.garageId ?? 0)?.spotList ?? [];

    /// <summary>Returns the free spaces in a garage of the player; none if the garage isn't the player's.</summary>
    int[] FreeSpots(Goods goods, int house) => house != EverybodysHouse && goods.HomeIn(house) == null ? []
        : FreeSpots(goods.Vehicles, house);

    int[] FreeSpots(ImmutableArray<OwnedVehicle> vehicles, int house) =>
        [.. SpotsOf(house).Except(vehicles.Where(vehicle => vehicle.House == house).Select(static vehicle => vehicle.Spot))];

    /// <summary>Returns the spaces in all garages of the player, and the vehicles in them.</summary>
    VehicleHouseInfoRsp SpacesOf(Citizen citizen)
    {
        var all = new VehicleHouseInfoRsp();
        foreach (var house in citizen.Goods.Homes.Select(static home => home.House).Prepend(EverybodysHouse).Distinct())
        {
            if (SpotsOf(house) is not { Count: > 0 } spots)
                continue;
            var garage = new VehicleHouseInfo { HourseId = house };
            foreach (var spot in spots)
            {
                var parked = citizen.Goods.Vehicles.FirstOrDefault(one => one.House == house && one.Spot == spot);
                garage.Spots.Add(new VehicleSpot { SpotId = spot, VehicleUnique = parked?.Number ?? 0 });
            }
            all.Hourses.Add(garage);
        }
        return all;
    }

    internal override void Tick()
    {
        if (++frame % NoteInterval != 0)
            return;
        foreach (var one in standing.Values.ToArray())
        {
            Note(one);
            if (one.Vehicle.IsGone)
                Forget(one);
        }
        foreach (var (role, _) in brought.Where(call => Universe.Now - call.Value > Pause).ToArray())
            brought.Remove(role);
    }

    GetAllSelfVehicleRes List(Citizen citizen)
    {
        var answer = new GetAllSelfVehicleRes();
        foreach (var own in citizen.Goods.Vehicles)
            Note(standing.GetValueOrDefault(own.Number));
        foreach (var own in citizen.Goods.Vehicles)
            answer.VehicleList.Add(GoodsMessages.Write(own));
        return answer;
    }

    static OwnedVehicle Find(Citizen citizen, uint number) => citizen.Goods.FindVehicle(number)
        ?? throw new RefusedException("The player doesn't own this vehicle.", Refusal.OthersThing);

    /// <summary>Brings a vehicle to the nearest free kerb, from wherever it stood, unless somebody sits in it.</summary>
    void Bring(Citizen citizen, uint number)
    {
        var last = standing.GetValueOrDefault(number);
        Note(last);
        var own = Find(citizen, number);
        if (own.IsWreck)
            throw new RefusedException("The vehicle is a wreck.", Refusal.Wrecked);
        if (citizen.Vitals.IsDead || citizen.Scene is not City || !Server.Tables.VehicleBase.TryGetValue(own.Kind, out var kind)
            || !ComesByRoad(kind))
            throw new RefusedException("The vehicle can't be brought to the player here.", Refusal.NotBroughtHere);
        if (last is { Vehicle: { IsGone: false } car } && Array.Exists(car.Seats, static seat => seat.Role != 0))
            throw new RefusedException("A player is sitting in the vehicle.", Refusal.InUse);
        if (brought.TryGetValue(citizen.Role.Id, out var time) && Universe.Now - time < Pause)
            throw new RefusedException("The player called a vehicle a moment ago.", Refusal.TooOften);
        var kerb = FindKerb(citizen.Role.Place, last?.Vehicle)
            ?? throw new RefusedException("There is no free kerb near the player.", Refusal.NoKerb);
        BringTo(citizen, own, citizen.Scene, kerb.Place, kerb.Turn);
        brought[citizen.Role.Id] = Universe.Now;
    }

    /// <summary>Puts a vehicle into a scene, and removes it from the place where it stood before.</summary>
    Vehicle BringTo(Citizen citizen, OwnedVehicle own, Scene scene, Vector3 place, float turn)
    {
        if (standing.GetValueOrDefault(own.Number) is { } last)
            Server.Features.Get<Vehicles>().Remove(last.Vehicle);
        return Put(citizen.Role.Id, own, scene, place, turn);
    }

    /// <summary>Puts a vehicle into a scene, in its stored condition. The turn is in degrees.</summary>
    Vehicle Put(ulong role, OwnedVehicle own, Scene scene, Vector3 place, float turn)
    {
        var vehicle = Server.Features.Get<Vehicles>().Put(scene, own.Kind, place, turn);
        var one = standing[own.Number] = new(role, own, vehicle, Server.Tables.VehiclePart);
        vehicle.Vitals.Changed += _ => Note(one);
        return vehicle;
    }

    /// <summary>
    /// Stores the current condition of a vehicle, if it has changed. Does nothing for one that was sold or put up anew: another vehicle may
    /// have its number.
    /// </summary>
    void Note(StandingVehicle? one)
    {
        if (one != null && standing.GetValueOrDefault(one.Number) == one && one.Note())
            Ledger.Change(one.Role, goods => goods.Change(one.Number, own => own with { Damage = one.Damage }));
    }

    static bool ComesByRoad(VehicleBase kind) =>
        kind.vechicleType is ConfigEnum.VehicleType.Car or ConfigEnum.VehicleType.Motorcycle or ConfigEnum.VehicleType.Bicycle;

    Kerb? FindKerb(Vector3 here, Vehicle? itself = null)
    {
        var scene = Universe.City;
        return Server.Tables.Kerbs.Select(kerb => (Kerb: kerb, Way: Vector3.Distance(kerb.Place, here)))
            .Where(static one => one.Way is >= Nearest and <= Farthest).OrderBy(static one => one.Way).Select(static one => one.Kerb)
            .FirstOrDefault(kerb => !scene.Entities.Near<Vehicle>(kerb.Place, Room).Any(other => other != itself)
                && !scene.People.Any(other => Vector3.Distance(other.Role.Place, kerb.Place) < Nearest));
    }

    /// <summary>Repairs a vehicle against payment. A wreck disappears from the street and is in the garage again.</summary>
    void Mend(Citizen citizen, uint number)
    {
        var one = standing.GetValueOrDefault(number);
        Note(one);
        var own = Find(citizen, number);
        if (own.Damage == null)
            throw new RefusedException("The vehicle isn't damaged.", Refusal.NothingToMend);
        Ledger.Change(citizen, goods =>
        {
            goods.Pay(PriceOf(own));
            goods.Change(number, static vehicle => vehicle with { Damage = null });
        });
        if (own.IsWreck)
        {
            if (one != null)
            {
                Server.Features.Get<Vehicles>().Remove(one.Vehicle);
                Forget(one);
            }
            Arrange();
        }
        else if (one is { Vehicle.IsGone: false })
            one.Vehicle.Mend(Server.Tables.VehiclePart);
    }

    Cost PriceOf(OwnedVehicle own) => new()
    {
        costType = ConfigEnum.AnythingFlowType.Money,
        coinCount = 100L * VehiclePrices.RepairFee(own.Kind, Server.Tables.Vehicle),
    };

    /// <summary>Mounts a part, which replaces the one of the same kind.</summary>
    void Refit(Citizen citizen, RefitVehicleAppendixReq request)
    {
        var one = standing.Values.FirstOrDefault(one => one.Vehicle.Entity == request.VehicleEntity && one.Role == citizen.Role.Id)
            ?? throw new RefusedException("The player doesn't own this vehicle.", Refusal.OthersThing);
        var (own, parts) = (Find(citizen, one.Number), Server.Tables.VehicleAppendix);
        if (!parts.TryGetValue(request.AppendixId, out var part) || part.appendixType == ConfigEnum.VehicleAppendixType.RepairFunction
            || part.vaildCarType.Count > 0 && !part.vaildCarType.Contains(own.Kind) || own.Parts.Contains(part.id))
            throw new RefusedException("This part doesn't fit the vehicle.", Refusal.DoesntFit);
        Ledger.Change(citizen, goods =>
        {
            goods.Pay([.. part.costMaterials.Select(id => Server.Tables.Cost[id])]);
            goods.Change(one.Number, vehicle => vehicle with
                { Parts = [.. vehicle.Parts.Where(id => parts.GetValueOrDefault(id)?.appendixType != part.appendixType), part.id] });
        });
        one.Vehicle.Tell(update => update.BaseInfo = GoodsMessages.Write(Find(citizen, one.Number)).BaseInfo);
    }
}
