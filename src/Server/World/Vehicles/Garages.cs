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

    readonly Shelf<PlayerVehicleProto> vehicles;
    readonly Shelf<VehicleHouseInfoRsp> spaces;

    /// By the vehicle's number, those that stand somewhere: in the city, or in the garage of a home that somebody visits.
    readonly Dictionary<uint, OwnVehicle> standing = [];

    /// <summary>The vehicles of each role. Everybody who changes them has the same list in hand, for as long as anybody needs it.</summary>
    readonly Dictionary<ulong, WeakReference<PlayerVehicleProto>> lists = [];

    /// When a role's last one was brought, in seconds of the server's clock.
    readonly Dictionary<ulong, double> brought = [];
    int frame;

    public Garages(GameServer server) : base(server)
    {
        vehicles = new(server.Database, "vehicles");
        spaces = new(server.Database, "garages");
        Answer(SceneCmd.GetAllSelfVehicle, (Citizen citizen, GetAllSelfVehicleReq _) => List(citizen));
        Answer(SceneCmd.VehicleHouseInfoReq, (Citizen citizen, VehicleHouseInfoReq _) => SpacesOf(citizen));
        Answer(SceneCmd.CallUpVehicle, (Citizen citizen, CallUpVehicleReq request) => Bring(citizen, Find(citizen, request.UniqueId)));
        Answer(SceneCmd.InsuranceVehicle, (Citizen citizen, InsuranceVehicleReq request) => Mend(citizen, Find(citizen, request.VehicleUnique)));
        Answer(SceneCmd.RefitVehicleAppendix, Refit);
        Answer(SceneCmd.VehicleEnterParking, Park);
        Answer(SceneCmd.DriveToPossession, DriveIn);
    }

    double Pause => Server.Tables.Setting.callVehicleCd;

    /// <summary>Needs his belongings: Features lists them before it. What stands somewhere is the same as before.</summary>
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
            citizen.Vehicles = VehiclesOf(citizen.Role.Id);
        if (Server.Tables.VehicleBase.ContainsKey(Compact))
            Server.Features.Get<Gifts>().Give(citizen, CompactAsGift, () => Add(citizen, Compact, EverybodysHouse, 0x3FA7A0) != null);
        lock (Universe.Door)
            citizen.Belongings.VehicleInfo = citizen.Vehicles;
    }

    /// Into a free space of a garage that is his; null when there is none. Who asks for it tells him, and has it paid.
    internal PersonalVehicleInfo? Add(Citizen citizen, int kind, int house, params IEnumerable<int> colors)
    {
        var own = citizen.Vehicles;
        var all = SpacesOf(citizen);
        if (all.Hourses.Find(one => one.HourseId == house)?.Spots.Find(static spot => spot.VehicleUnique == 0) is not { } space)
            return null;
        var first = (uint)citizen.Role.Id * Numbers;
        var number = Enumerable.Range(1, (int)Numbers - 1).Select(i => first + (uint)i)
            .FirstOrDefault(number => !own.VehicleList.Exists(one => one.UniqueId == number));
        if (number == 0)
            return null;
        var info = new PersonalVehicleInfo
            { UniqueId = number, BaseInfo = new VehicleBaseInfo { VehicleBaseId = kind, ProductId = ProductOf(kind), LicenseId = Vehicle.PlateOf((int)number) } };
        foreach (var color in colors)
            info.BaseInfo.ColorList.Add(new Protocol.IVector3 { X = color >> 16 & 255, Y = color >> 8 & 255, Z = color & 255 });
        if (Server.Tables.VehicleBase.TryGetValue(kind, out var built))
            foreach (var part in built.defaultAppendix)
                info.BaseInfo.AppendixList.Add(part);
        own.VehicleList.Add(info);
        space.VehicleUnique = number;
        changes++;
        Server.Database.Things.Together(() =>
        {
            vehicles.Put(citizen.Role.Id, own);
            spaces.Put(citizen.Role.Id, all);
            return true;
        });
        return info;
    }

    /// <summary>Call it with the door of the universe in hand.</summary>
    PlayerVehicleProto VehiclesOf(ulong role)
    {
        if (lists.TryGetValue(role, out var known) && known.TryGetTarget(out var all))
            return all;
        all = vehicles.Find(role) ?? new PlayerVehicleProto();
        lists[role] = new(all);
        return all;
    }

    int ProductOf(int kind) => Server.Tables.VehicleProduct.Values
        .FirstOrDefault(product => Server.Tables.Vehicle.GetValueOrDefault(product.vehicleBase)?.vehicleType == kind)?.id ?? 0;

    /// He stands at a vehicle of his, or sits in it.
    internal bool IsAtOwn(Citizen citizen, float metres = AtCar) => standing.Values.Any(one => one.Role == citizen.Role.Id && !one.Vehicle.IsGone
        && one.Vehicle.Scene == citizen.Scene && Vector3.Distance(one.Vehicle.Place, citizen.Role.Place) < metres);

    /// The car that he has called last, and not put back since; 0 for none.
    internal uint LastCarOf(Citizen citizen) => standing.Values.LastOrDefault(one => one.Role == citizen.Role.Id && CanBring(one.Info))?.Info.UniqueId ?? 0;

    internal bool CanBring(Citizen citizen, uint number) =>
        citizen.Vehicles.VehicleList.Find(one => one.UniqueId == number) is { } info && CanBring(info);

    /// One with a trunk, that still drives and in which nobody sits.
    bool CanBring(PersonalVehicleInfo info) => !info.IsDead && !IsUsed(info.UniqueId)
        && Server.Tables.VehicleBase.GetValueOrDefault(info.BaseInfo!.VehicleBaseId)?.vechicleType == ConfigEnum.VehicleType.Car;

    /// For what lies in its trunk. Nobody drives it there.
    internal void BringTrunk(Citizen citizen, uint number, Scene scene, Vector3 place, float turn) =>
        BringTo(citizen, Find(citizen, number), scene, place, turn).Lock();

    /// Somebody sits in it, or his seat is kept.
    internal bool IsUsed(uint number) =>
        standing.TryGetValue(number, out var one) && !one.Vehicle.IsGone && Array.Exists(one.Vehicle.Seats, static seat => seat.Role != 0);

    /// It is sold, or traded in. Whoever sits in it may go on until he gets off.
    internal void Remove(Citizen citizen, uint number)
    {
        var own = citizen.Vehicles;
        var all = SpacesOf(citizen);
        if (own.VehicleList.Find(one => one.UniqueId == number) is { } sold)
            own.VehicleList.Remove(sold);
        foreach (var house in all.Hourses)
            foreach (var spot in house.Spots)
                if (spot.VehicleUnique == number)
                    spot.VehicleUnique = 0;
        changes++;
        if (standing.Remove(number, out var one))
            one.Vehicle.Tell(static update => update.OwnerInfo = new VehicleOwnerProto());
        Server.Database.Things.Together(() =>
        {
            vehicles.Put(citizen.Role.Id, own);
            spaces.Put(citizen.Role.Id, all);
            return true;
        });
    }

    /// Whether all that stands in the garage of one home fits into that of another.
    internal bool HaveRoom(Citizen citizen, int from, House to) =>
        (SpacesOf(citizen).Hourses.Find(one => one.HourseId == from)?.Spots.Count(static spot => spot.VehicleUnique != 0) ?? 0)
            <= (Server.Tables.Garage.GetValueOrDefault(to.garageId)?.spotList.Count ?? 0);

    /// Before the old home is gone, and after the new one is his.
    internal void Move(Citizen citizen, int from, int to)
    {
        var all = SpacesOf(citizen);
        var free = all.Hourses.Find(one => one.HourseId == to)?.Spots.Where(static spot => spot.VehicleUnique == 0).ToArray() ?? [];
        var taken = all.Hourses.Find(one => one.HourseId == from)?.Spots.Where(static spot => spot.VehicleUnique != 0).ToArray() ?? [];
        for (var i = 0; i < taken.Length; i++)
            (free[i].VehicleUnique, taken[i].VehicleUnique) = (taken[i].VehicleUnique, 0);
        spaces.Put(citizen.Role.Id, all);
    }

    /// The spaces of all garages that are his, and what stands in them.
    internal VehicleHouseInfoRsp SpacesOf(Citizen citizen)
    {
        var taken = spaces.Find(citizen.Role.Id)?.Hourses;
        var own = citizen.Belongings.ResidenceInfo?.HouseList.Select(static house => house.HouseId) ?? [];
        var all = new VehicleHouseInfoRsp();
        foreach (var house in own.Prepend(EverybodysHouse).Distinct())
        {
            if (!Server.Tables.House.TryGetValue(house, out var row) || !Server.Tables.Garage.TryGetValue(row.garageId, out var garage))
                continue;
            var known = taken?.Find(one => one.HourseId == house)?.Spots;
            var info = new VehicleHouseInfo { HourseId = house };
            foreach (var spot in garage.spotList)
                info.Spots.Add(new VehicleSpot { SpotId = spot, VehicleUnique = known?.Find(one => one.SpotId == spot)?.VehicleUnique ?? 0 });
            all.Hourses.Add(info);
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
        foreach (var (role, list) in lists)
            if (!list.TryGetTarget(out _))
                lists.Remove(role);
        foreach (var (role, _) in brought.Where(call => Universe.Now - call.Value > Pause).ToArray())
            brought.Remove(role);
    }

    GetAllSelfVehicleRes List(Citizen citizen)
    {
        var answer = new GetAllSelfVehicleRes();
        foreach (var info in citizen.Vehicles.VehicleList)
        {
            Note(standing.GetValueOrDefault(info.UniqueId));
            answer.VehicleList.Add(info);
        }
        return answer;
    }

    /// The products that they were, of whoever it is.
    internal IEnumerable<int> ProductsOf(ulong role) => (vehicles.Find(role)?.VehicleList ?? []).Select(static vehicle => vehicle.BaseInfo?.ProductId ?? 0);

    static PersonalVehicleInfo Find(Citizen citizen, uint number) =>
        citizen.Vehicles.VehicleList.Find(one => one.UniqueId == number)
        ?? throw new RefusedException("He owns no such vehicle.", Refusal.OthersThing);

    /// To the nearest free kerb, whatever place he wishes. Where it stood before doesn't matter, as long as nobody sits in it.
    void Bring(Citizen citizen, PersonalVehicleInfo info)
    {
        var last = standing.GetValueOrDefault(info.UniqueId);
        Note(last);
        if (info.IsDead)
            throw new RefusedException("It is a wreck.", Refusal.Wrecked);
        if (citizen.Vitals.IsDead || citizen.Scene is not City || !Server.Tables.VehicleBase.TryGetValue(info.BaseInfo!.VehicleBaseId, out var kind)
            || !ComesByRoad(kind))
            throw new RefusedException("Nothing is brought there.", Refusal.NotBroughtHere);
        if (last is { Vehicle: { IsGone: false } car } && Array.Exists(car.Seats, static seat => seat.Role != 0))
            throw new RefusedException("Somebody sits in it.", Refusal.InUse);
        if (brought.TryGetValue(citizen.Role.Id, out var time) && Universe.Now - time < Pause)
            throw new RefusedException("He has called one a moment ago.", Refusal.TooOften);
        var kerb = FindKerb(citizen.Role.Place, last?.Vehicle) ?? throw new RefusedException("No kerb near him is free.", Refusal.NoKerb);
        BringTo(citizen, info, citizen.Scene, kerb.Place, kerb.Turn);
        brought[citizen.Role.Id] = Universe.Now;
    }

    /// It doesn't stand any more where it stood before.
    Vehicle BringTo(Citizen citizen, PersonalVehicleInfo info, Scene scene, Vector3 place, float turn)
    {
        if (standing.GetValueOrDefault(info.UniqueId) is { } last)
            last.Vehicle.Scene?.Entities.Remove(last.Vehicle);
        return Put(citizen.Role.Id, citizen.Vehicles, info, scene, place, turn);
    }

    /// As it was when it last stood somewhere. The turn is in degrees.
    Vehicle Put(ulong role, PlayerVehicleProto all, PersonalVehicleInfo info, Scene scene, Vector3 place, float turn)
    {
        var vehicle = Server.Features.Get<Vehicles>().Put(scene, info.BaseInfo!.VehicleBaseId, place, turn);
        var one = standing[info.UniqueId] = new(role, all, info, vehicle, Server.Tables.VehiclePart);
        vehicle.Vitals.Changed += _ => Note(one);
        return vehicle;
    }

    void Note(OwnVehicle? one)
    {
        if (one?.Note() == true)
            vehicles.Put(one.Role, one.All);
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
    void Mend(Citizen citizen, PersonalVehicleInfo info)
    {
        var one = standing.GetValueOrDefault(info.UniqueId);
        Note(one);
        if (!info.IsDead && info.PartList.Count == 0 && info.Attributes.Count == 0)
            throw new RefusedException("There is nothing to mend.", Refusal.NothingToMend);
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            Server.Features.Get<Belongings>().Pay(citizen, [PriceOf(info)], news);
            Server.Features.Get<Belongings>().Save(citizen);
            if (info.IsDead)
            {
                one?.Vehicle.Scene?.Entities.Remove(one.Vehicle);
                if (one != null)
                    Forget(one);
                changes++;
            }
            else if (one is { Vehicle.IsGone: false })
                one.Vehicle.Mend(Server.Tables.VehiclePart);
            (info.IsDead, info.PartList, info.Attributes) = (false, [], []);
            vehicles.Put(citizen.Role.Id, citizen.Vehicles);
            return true;
        });
        news.VehicleInfo = citizen.Vehicles;
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    Cost PriceOf(PersonalVehicleInfo info) => new()
    {
        costType = ConfigEnum.AnythingFlowType.Money,
        coinCount = 100L * VehiclePrices.RepairFee(info.BaseInfo!.VehicleBaseId, Server.Tables.Vehicle),
    };

    /// In place of the part of that kind that it has.
    void Refit(Citizen citizen, RefitVehicleAppendixReq request)
    {
        var one = standing.Values.FirstOrDefault(one => one.Vehicle.Entity == request.VehicleEntity && one.Role == citizen.Role.Id)
            ?? throw new RefusedException("It isn't his.", Refusal.OthersThing);
        var (info, parts) = (one.Info.BaseInfo!, Server.Tables.VehicleAppendix);
        if (!parts.TryGetValue(request.AppendixId, out var part) || part.appendixType == ConfigEnum.VehicleAppendixType.RepairFunction
            || part.vaildCarType.Count > 0 && !part.vaildCarType.Contains(info.VehicleBaseId) || info.AppendixList.Contains(part.id))
            throw new RefusedException("It doesn't fit.", Refusal.DoesntFit);
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            Server.Features.Get<Belongings>().Pay(citizen, [.. part.costMaterials.Select(id => Server.Tables.Cost[id])], news);
            Server.Features.Get<Belongings>().Save(citizen);
            foreach (var old in info.AppendixList.Where(id => parts.GetValueOrDefault(id)?.appendixType == part.appendixType).ToArray())
                info.AppendixList.Remove(old);
            info.AppendixList.Add(part.id);
            vehicles.Put(citizen.Role.Id, one.All);
            return true;
        });
        news.VehicleInfo = one.All;
        one.Vehicle.Tell(update => update.BaseInfo = info);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }
}
