using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// The vehicles that players own, and the spaces of garages in which they stand. One that is called waits at a kerb until nobody needs it
/// any more. Its colours, parts and dents are kept here, so it comes back as it was.
sealed partial class Garages : Feature
{
    /// The row of VehicleBase that everybody gets once, and its number among the gifts.
    const int Compact = 2, CompactAsGift = -2;

    /// The row of House whose garage is everybody's.
    internal const int EverybodysHouse = 1;

    /// How many numbers each role has for its vehicles.
    const uint Numbers = 64;

    /// Metres to the kerb at which it waits, and those that must be free around it.
    const float Farthest = 120, Nearest = 4, Room = 5.5f;

    /// Metres from the door of a garage, and metres a second, at which one parks.
    const float AtDoor = 25, Slow = 3;

    /// Metres from the middle of a car to who opens its trunk.
    const float AtCar = 6;

    /// In frames: so often it is noted how those are that stand standing.
    const int NoteInterval = 30;

    /// By the vehicle's number, those that stand somewhere: in the city, or in the garage of a home that somebody visits.
    readonly Dictionary<uint, StandingVehicle> standing = [];

    /// When a role's last one was brought, in seconds of the server's clock.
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

    /// <summary>Puts a new vehicle into a free space of that garage. Refuses if there is none.</summary>
    internal void Add(GoodsDraft goods, ulong role, int kind, int house, params IEnumerable<int> colors)
    {
        var first = (uint)role * Numbers;
        var number = Enumerable.Range(1, (int)Numbers - 1).Select(i => first + (uint)i)
            .FirstOrDefault(number => goods.Now.FindVehicle(number) == null);
        if (FreeSpots(goods.Now, house) is not [var spot, ..] || number == 0)
            throw new RefusedException("There is no free space.", Refusal.GarageFull);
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

    /// He stands at a vehicle of his, or sits in it.
    internal bool IsAtOwn(Citizen citizen, float metres = AtCar) => standing.Values.Any(one => one.Role == citizen.Role.Id && !one.Vehicle.IsGone
        && one.Vehicle.Scene == citizen.Scene && Vector3.Distance(one.Vehicle.Place, citizen.Role.Place) < metres);

    /// The car that he has called last, and not put back since; 0 for none.
    internal uint LastCarOf(Citizen citizen) =>
        standing.Values.LastOrDefault(one => one.Role == citizen.Role.Id && CanBring(citizen, one.Number))?.Number ?? 0;

    /// <summary>Tells whether it is a car of his that still drives and in which nobody sits. Others have no trunk.</summary>
    internal bool CanBring(Citizen citizen, uint number) => citizen.Goods.FindVehicle(number) is { IsWreck: false } own && !IsUsed(number)
        && Server.Tables.VehicleBase.GetValueOrDefault(own.Kind)?.vechicleType == ConfigEnum.VehicleType.Car;

    /// For what lies in its trunk. Nobody drives it there.
    internal void BringTrunk(Citizen citizen, uint number, Scene scene, Vector3 place, float turn) =>
        BringTo(citizen, Find(citizen, number), scene, place, turn).Lock();

    /// Somebody sits in it, or his seat is kept.
    internal bool IsUsed(uint number) =>
        standing.TryGetValue(number, out var one) && !one.Vehicle.IsGone && Array.Exists(one.Vehicle.Seats, static seat => seat.Role != 0);

    /// <summary>Lets go of a vehicle that is sold. Whoever sits in it may go on until he gets off.</summary>
    internal void Release(uint number)
    {
        Arrange();
        if (standing.Remove(number, out var one))
            one.Vehicle.Tell(static update => update.OwnerInfo = new VehicleOwnerProto());
    }

    /// <summary>Moves all that stands in the garage of one home into that of another. Refuses if it doesn't fit.</summary>
    internal void Move(GoodsDraft goods, int from, House to)
    {
        var moving = goods.Now.Vehicles.Where(vehicle => vehicle.House == from).ToArray();
        var free = FreeSpots(goods.Now.Vehicles, to.id);
        if (moving.Length > free.Length)
            throw new RefusedException("Its garage is too small for what he has.", Refusal.TooSmall);
        for (var i = 0; i < moving.Length; i++)
        {
            var spot = free[i];
            goods.Change(moving[i].Number, vehicle => vehicle with { House = to.id, Spot = spot });
        }
    }

    List<int> SpotsOf(int house) =>
        Server.Tables.Garage.GetValueOrDefault(Server.Tables.House.GetValueOrDefault(house)?.garageId ?? 0)?.spotList ?? [];

    /// <summary>Returns the spaces that are free in a garage. In that of somebody else none is.</summary>
    int[] FreeSpots(Goods goods, int house) => house != EverybodysHouse && goods.HomeIn(house) == null ? []
        : FreeSpots(goods.Vehicles, house);

    int[] FreeSpots(ImmutableArray<OwnedVehicle> vehicles, int house) =>
        [.. SpotsOf(house).Except(vehicles.Where(vehicle => vehicle.House == house).Select(static vehicle => vehicle.Spot))];

    /// <summary>Returns the spaces of all garages that are his, and what stands in them.</summary>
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

    /// The products that they were, of whoever it is.
    internal IEnumerable<int> ProductsOf(ulong role) => (Ledger.Find(role)?.Vehicles ?? []).Select(static vehicle => vehicle.Product);

    static OwnedVehicle Find(Citizen citizen, uint number) => citizen.Goods.FindVehicle(number)
        ?? throw new RefusedException("He owns no such vehicle.", Refusal.OthersThing);

    /// To the nearest free kerb, whatever place he wishes. Where it stood before doesn't matter, as long as nobody sits in it.
    void Bring(Citizen citizen, uint number)
    {
        var last = standing.GetValueOrDefault(number);
        Note(last);
        var own = Find(citizen, number);
        if (own.IsWreck)
            throw new RefusedException("It is a wreck.", Refusal.Wrecked);
        if (citizen.Vitals.IsDead || citizen.Scene is not City || !Server.Tables.VehicleBase.TryGetValue(own.Kind, out var kind)
            || !ComesByRoad(kind))
            throw new RefusedException("Nothing is brought there.", Refusal.NotBroughtHere);
        if (last is { Vehicle: { IsGone: false } car } && Array.Exists(car.Seats, static seat => seat.Role != 0))
            throw new RefusedException("Somebody sits in it.", Refusal.InUse);
        if (brought.TryGetValue(citizen.Role.Id, out var time) && Universe.Now - time < Pause)
            throw new RefusedException("He has called one a moment ago.", Refusal.TooOften);
        var kerb = FindKerb(citizen.Role.Place, last?.Vehicle) ?? throw new RefusedException("No kerb near him is free.", Refusal.NoKerb);
        BringTo(citizen, own, citizen.Scene, kerb.Place, kerb.Turn);
        brought[citizen.Role.Id] = Universe.Now;
    }

    /// It doesn't stand any more where it stood before.
    Vehicle BringTo(Citizen citizen, OwnedVehicle own, Scene scene, Vector3 place, float turn)
    {
        if (standing.GetValueOrDefault(own.Number) is { } last)
            last.Vehicle.Scene?.Entities.Remove(last.Vehicle);
        return Put(citizen.Role.Id, own, scene, place, turn);
    }

    /// As it was when it last stood somewhere. The turn is in degrees.
    Vehicle Put(ulong role, OwnedVehicle own, Scene scene, Vector3 place, float turn)
    {
        var vehicle = Server.Features.Get<Vehicles>().Put(scene, own.Kind, place, turn);
        var one = standing[own.Number] = new(role, own, vehicle, Server.Tables.VehiclePart);
        vehicle.Vitals.Changed += _ => Note(one);
        return vehicle;
    }

    /// <summary>Stores how it is now. Whoever looks at his vehicles asks for it.</summary>
    void Note(StandingVehicle? one)
    {
        if (one?.Note() == true)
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

    /// A wreck is taken away, and stands in the garage again.
    void Mend(Citizen citizen, uint number)
    {
        var one = standing.GetValueOrDefault(number);
        Note(one);
        var own = Find(citizen, number);
        if (own.Damage == null)
            throw new RefusedException("There is nothing to mend.", Refusal.NothingToMend);
        Ledger.Change(citizen, goods =>
        {
            goods.Pay(PriceOf(own));
            goods.Change(number, static vehicle => vehicle with { Damage = null });
        });
        if (own.IsWreck)
        {
            one?.Vehicle.Scene?.Entities.Remove(one.Vehicle);
            if (one != null)
                Forget(one);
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

    /// In place of the part of that kind that it has.
    void Refit(Citizen citizen, RefitVehicleAppendixReq request)
    {
        var one = standing.Values.FirstOrDefault(one => one.Vehicle.Entity == request.VehicleEntity && one.Role == citizen.Role.Id)
            ?? throw new RefusedException("It isn't his.", Refusal.OthersThing);
        var (own, parts) = (Find(citizen, one.Number), Server.Tables.VehicleAppendix);
        if (!parts.TryGetValue(request.AppendixId, out var part) || part.appendixType == ConfigEnum.VehicleAppendixType.RepairFunction
            || part.vaildCarType.Count > 0 && !part.vaildCarType.Contains(own.Kind) || own.Parts.Contains(part.id))
            throw new RefusedException("It doesn't fit.", Refusal.DoesntFit);
        Ledger.Change(citizen, goods =>
        {
            goods.Pay([.. part.costMaterials.Select(id => Server.Tables.Cost[id])]);
            goods.Change(one.Number, vehicle => vehicle with
                { Parts = [.. vehicle.Parts.Where(id => parts.GetValueOrDefault(id)?.appendixType != part.appendixType), part.id] });
        });
        one.Vehicle.Tell(update => update.BaseInfo = GoodsMessages.Write(Find(citizen, one.Number)).BaseInfo);
    }
}
