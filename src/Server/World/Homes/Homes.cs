using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// The homes that players own: who buys one, who may come in, and what stands on their shelves. Inside, each is a scene of its own.
sealed class Homes : Feature
{
    /// Metres from the door, and seconds for which an invitation can be answered.
    const float AtDoor = 8;
    const int InvitationSeconds = 30;

    /// What an old home counts for when a new one is bought: one half.
    const int WorthLeft = 2;

    /// Roles that come in through the garage.
    readonly HashSet<ulong> throughGarage = [];

    /// Roles on their way into the street, and which home they leave.
    readonly Dictionary<ulong, int> goingOut = [];

    /// Who has asked whom in, until when, and into which home.
    readonly Dictionary<(ulong Host, ulong Guest), (long Until, SceneKey Home)> invitations = [];

    public Homes(GameServer server) : base(server)
    {
        Answer(SceneCmd.GetAllCanBuyHouseInfo, ListForSale);
        Answer(SceneCmd.GetAllHouseInfo, (Citizen citizen, GetAllHouseReq _) => ListOwn(citizen));
        Answer(SceneCmd.BuyHouse, Buy);
        Answer(LogicCmd.StartEnterPossession, GoIn);
        Answer(SceneCmd.LeavePossession, GoOut);
        Answer(SceneCmd.EnterGarage, (Citizen citizen, PossessionTeleportReq _) => Pass(citizen, isToGarage: true));
        Answer(SceneCmd.ReturnPossession, (Citizen citizen, PossessionTeleportReq _) => Pass(citizen, isToGarage: false));
        Answer(LogicCmd.InviteOtherIntoHouse, Invite);
        Answer(LogicCmd.ReplyInviteInfo, Reply);
        Answer(SceneCmd.GetAllPlace, (Citizen citizen, GetAllPlaceReq _) => FindsIn(HomeOf(citizen)));
        Answer(SceneCmd.PlaceHouseItem, Place);
        Answer(SceneCmd.MovePlaceItem, Shift);
        Answer(SceneCmd.RecyclePlaceItem, TakeBack);
        foreach (var house in server.Tables.House.Values)
            if (house.subSceneId > 0)
                Universe.City.Entities.Add(new HomeDoor(Universe.NewEntity(), house));
    }

    /// Only as long as it is that role's.
    internal override Scene? Make(SceneKey key)
    {
        if (key is not { Owner: not 0, Which: not 0 } || Server.Tables.House.GetValueOrDefault(key.Which)?.subSceneId != key.Number
            || Ledger.Find(key.Owner)?.HomeIn(key.Which) == null)
            return null;
        var home = new Home(Universe, key);
        home.Furnish(Server.Tables, Server.Tables.HomeThings);
        return home;
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    GetAllCanBuyHouseInfoRes ListForSale(Citizen citizen, GetAllCanBuyHouseInfoReq request)
    {
        var list = new GetAllCanBuyHouseInfoRes();
        foreach (var house in Server.Tables.House.Values)
            if (house.costPrice > 0 && citizen.Goods.HomeIn(house.id) == null)
                list.HouseList.Add(new CanBuyHouseInfo { CfgId = house.id, CanPlaceNum = FindPlaces.CountIn(house) });
        return list;
    }

    static GetAllHouseRes ListOwn(Citizen citizen)
    {
        var list = new GetAllHouseRes();
        foreach (var own in citizen.Goods.Homes)
            list.HouseList.Add(new SceneHouse
                { HouseInfo = new HouseProto { HouseId = own.House, RoleId = citizen.Role.Id }, IsOpen = true });
        return list;
    }

    /// For money, and for half of what the old one cost, whose vehicles and finds move along.
    void Buy(Citizen citizen, BuyHouseReq request)
    {
        if (!Server.Tables.House.TryGetValue(request.CfgId, out var house) || house.costPrice <= 0
            || citizen.Goods.HomeIn(house.id) != null)
            throw new RefusedException("It isn't for sale.", Refusal.NotOffered);
        if (citizen.Vitals.IsDead || citizen.Scene is not City)
            throw new RefusedException("One buys a home in the city.", Refusal.NotOffered);
        var home = request.OldCfgId == 0 ? null : citizen.Goods.HomeIn(request.OldCfgId)
            ?? throw new RefusedException("It isn't his.", Refusal.OthersThing);
        var old = home == null ? null : Server.Tables.House.GetValueOrDefault(home.House);
        var price = house.costPrice - (old?.costPrice ?? 0) / WorthLeft;
        Ledger.Change(citizen, goods =>
        {
            if (home != null)
            {
                Server.Features.Get<Garages>().Move(goods, home.House, house);
                goods.Now = goods.Now with { Homes = goods.Now.Homes.Remove(home) };
            }
            var bought = new OwnedHome(house.id) { Finds = Arrange(home?.Finds ?? [], house) };
            goods.Now = goods.Now with { Homes = goods.Now.Homes.Add(bought) };
            goods.Spend(ConfigEnum.MoneyType.Cash, price);
        });
        Server.Features.Get<Garages>().Arrange();
        if (old != null)
            Universe.Find(new SceneKey(old.subSceneId, citizen.Role.Id, old.id))?.End();
        // He looks at the doors anew.
        citizen.SeenEntities.RemoveWhere(entity => entity is HomeDoor { House: var seen } && (seen == house || seen == old));
        Server.Features.Get<Contacts>().Happened(citizen, ConfigEnum.PhoneBookTriggerEvent.BoughtPlot, house.plotId);
    }

    /// Into his own, or another's who lets him. From the map, too, unless the police or something else keeps him.
    void GoIn(Citizen citizen, EnterPossessionReq request)
    {
        var key = KeyOf(request.RoleId == 0 ? citizen.Role.Id : request.RoleId, request.PossessionCfgId);
        if (key.Owner != citizen.Role.Id && !IsInvited(citizen, key) && !IsOpen(key))
            throw new RefusedException("Nobody lets him in.", Refusal.NotAskedIn);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        if (!IsAtDoor(citizen, key.Which))
            Server.Features.Get<Trips>().Check(citizen);
        if (request.IsInGarage)
            LeadIntoGarage(citizen, key);
        else
            Send(citizen, key);
    }

    /// Whoever leads him there has asked whether he may.
    internal void LeadIntoGarage(Citizen citizen, SceneKey home)
    {
        Send(citizen, home);
        throughGarage.Add(citizen.Role.Id);
    }

    /// He is in his home, or nearly: from the garage he comes another way. In the street again, he has its door behind him.
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
        {
            if (throughGarage.Remove(citizen.Role.Id) && citizen.Scene is Home && GarageIn(citizen.Scene.Key) is { } garage)
                citizen.Stand(garage.worldEnterPosition, garage.worldEnterRotation);
            if (goingOut.Remove(citizen.Role.Id, out var left) && citizen.Scene is City && Server.Tables.House[left] is var house)
                citizen.Stand(FindRoomBefore(house, citizen.Scene), house.exitObjRotation);
        }
    }

    /// Friends come out of one door, and don't stand in each other.
    static Vector3 FindRoomBefore(House house, Scene street)
    {
        const int places = 5;
        var aside = Vector3.Transform(Vector3.UnitX, Angles.ToRotation(house.exitObjRotation)) * Scene.Apart;
        return Enumerable.Range(0, places).Select(i => house.exitPosition + aside * ((i + 1) / 2 * (i % 2 * 2 - 1)))
            .FirstOrDefault(street.IsFree, house.exitPosition);
    }

    /// Null for a home without one.
    Garage? GarageIn(SceneKey home) => Server.Tables.Garage.GetValueOrDefault(Server.Tables.House[home.Which].garageId);

    /// Through the door between the rooms and the garage.
    TeleportToPointNtf Pass(Citizen citizen, bool isToGarage)
    {
        var garage = GarageIn(HomeOf(citizen)) ?? throw new RefusedException("It has no garage.", Refusal.NotOffered);
        return isToGarage ? citizen.Scene.Teleport(citizen, garage.worldEnterPosition, garage.worldEnterRotation)
            : citizen.Scene.Teleport(citizen, garage.houseEnterPosition, garage.houseEnterRotation);
    }

    /// Most homes let visitors in while their owner is there.
    bool IsOpen(SceneKey home) => Server.Tables.House[home.Which].openMode switch
    {
        ConfigEnum.HouseOpenMode.Open => true,
        ConfigEnum.HouseOpenMode.Normal => Universe.Find(home)?.People.Any(one => one.Role.Id == home.Owner) == true,
        _ => false,
    };

    bool IsAtDoor(Citizen citizen, int house) =>
        Vector3.Distance(citizen.Role.Place, Server.Tables.House[house].enterPosition) < AtDoor && citizen is { Seat: null, Vitals.IsDead: false };

    void Send(Citizen citizen, SceneKey key)
    {
        if (citizen.Scene.Key == key)
            return;
        var home = Universe.Open(key) ?? throw new RefusedException("There is no such home any more.", Refusal.Gone);
        // When he comes out, he stands before the door.
        if (citizen.Scene is City)
            citizen.Stand(Server.Tables.House[key.Which].exitPosition, Server.Tables.House[key.Which].exitObjRotation);
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, home);
    }

    SceneKey KeyOf(ulong owner, int house) => Server.Tables.House.TryGetValue(house, out var row) && row.subSceneId > 0
        ? new SceneKey(row.subSceneId, owner, house) : throw new RefusedException("There is no such home.", Refusal.NotOffered);

    /// On foot, or in a vehicle of his own from the garage.
    void GoOut(Citizen citizen, LeavePossessionReq request)
    {
        var home = HomeOf(citizen);
        if (request.VehicleUnique != 0)
        {
            Server.Features.Get<Garages>().DriveOut(citizen, request.VehicleUnique);
            return;
        }
        goingOut[citizen.Role.Id] = home.Which;
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, Universe.City);
    }

    static SceneKey HomeOf(Citizen citizen) =>
        citizen.Scene is Home ? citizen.Scene.Key : throw new RefusedException("He is in no home.", Refusal.NotOffered);

    static SceneKey OwnHomeOf(Citizen citizen) => HomeOf(citizen) is var home && home.Owner == citizen.Role.Id ? home
        : throw new RefusedException("It isn't his home.", Refusal.OthersThing);

    long Now => Universe.Stamp / 1000;

    bool IsInvited(Citizen guest, SceneKey home) => invitations.Any(one => one.Key.Guest == guest.Role.AccountId && one.Value.Home == home
        && one.Value.Until >= Now);

    void Invite(Citizen host, InviteOtherIntoHouseReq request)
    {
        var home = OwnHomeOf(host);
        if (Server.Online.GetValueOrDefault(request.TargetAccount)?.Citizen is not { } guest || guest == host || guest.Scene == host.Scene)
            throw new RefusedException("He can't come.", Refusal.Gone);
        foreach (var late in invitations.Where(one => one.Value.Until < Now).ToArray())
            invitations.Remove(late.Key);
        if (invitations.ContainsKey((host.Role.AccountId, guest.Role.AccountId)))
            throw new RefusedException("He has been asked a moment ago.", Refusal.TooOften);
        var until = Now + InvitationSeconds;
        invitations[(host.Role.AccountId, guest.Role.AccountId)] = (until, home);
        guest.Session.Push(LogicCmd.UpdateUserLogicData, new UserLogicData { Residence = new LogicResidenceProto
        {
            GetList = { new GetHouseInviteProto { SourceAccount = host.Role.AccountId, SourceRoleName = host.Role.Name, TargetPossession = home.Which, ValidStamp = until } },
        } });
    }

    void Reply(Citizen guest, ReplyInviteInfoReq request)
    {
        if (!invitations.TryGetValue((request.SourceAccount, guest.Role.AccountId), out var invitation) || invitation.Until < Now)
            throw new RefusedException("Nobody has asked him.", Refusal.Gone);
        if (request.IsAccept)
        {
            Server.Features.Get<Trips>().Check(guest);
            Send(guest, invitation.Home);
        }
        else
            Server.Online.GetValueOrDefault(request.SourceAccount)?.Push(LogicCmd.UpdateUserLogicData, new UserLogicData
            {
                Residence = new LogicResidenceProto
                    { RefusedList = { new HouseRefusedInfo { AccountId = guest.Role.AccountId, RoleName = guest.Role.Name } } },
            });
        invitations.Remove((request.SourceAccount, guest.Role.AccountId));
    }

    double WeightOf(int item) =>
        Server.Tables.ItemBaseAttribute.GetValueOrDefault(item)?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT) ?? 0;

    /// <summary>Returns the finds on places of another home: the heaviest first, each on the smallest free place that it fits.</summary>
    ImmutableArray<PlacedFind> Arrange(ImmutableArray<PlacedFind> moving, House house)
    {
        var free = Enumerable.Range(0, FindPlaces.CountIn(house)).ToList();
        var placed = moving.ToBuilder();
        foreach (var i in Enumerable.Range(0, moving.Length).OrderByDescending(i => WeightOf(moving[i].Find.Item)))
        {
            var at = free.FindIndex(place => FindPlaces.Fits(WeightOf(moving[i].Find.Item), house, place));
            if (at < 0)
                throw new RefusedException("The new one is too small for what he has.", Refusal.TooSmall);
            placed[i] = moving[i] with { Place = free[at] };
            free.RemoveAt(at);
        }
        return placed.ToImmutable();
    }

    /// <summary>Returns the number by which clients know a place, and what stands there.</summary>
    internal static uint NumberOf(int house, int place) => (uint)(house * 100 + place + 1);

    internal static int PlaceOf(int house, uint number) => (int)number - house * 100 - 1;

    GetAllPlaceRes FindsIn(SceneKey home)
    {
        var own = Ledger.Find(home.Owner)?.HomeIn(home.Which);
        var list = new GetAllPlaceRes();
        foreach (var find in own?.Finds ?? [])
            list.ItemList.Add(Write(find));
        for (var place = 0; place < FindPlaces.CountIn(Server.Tables.House[home.Which]); place++)
            list.PointList.Add(new PointProto
                { Entity = NumberOf(home.Which, place), NowItem = own?.FindAt(place) is { } find ? Write(find) : null });
        return list;

        PlaceItemProto Write(PlacedFind find) =>
            new() { HouseId = home.Which, ItemId = find.Find.Item, UniqueId = NumberOf(home.Which, find.Place) };
    }

    /// From the bag onto a free place.
    GetAllPlaceRes Place(Citizen citizen, PlaceHouseItemReq request)
    {
        var home = OwnHomeOf(citizen);
        if (citizen.Goods.Bag.HeapIn(request.SourceBackpackIndex) is not { } heap)
            throw new RefusedException("There is nothing in that cell.", Refusal.TooFewThings);
        var place = FindFree(citizen, home, request.ContainerEntity, heap.Item);
        Ledger.Change(citizen, goods =>
        {
            var find = new PlacedFind(place, goods.TakeFrom(request.SourceBackpackIndex));
            var own = goods.Now.HomeIn(home.Which)!;
            goods.Change(own with { Finds = own.Finds.Add(find) });
        });
        return FindsIn(home);
    }

    GetAllPlaceRes Shift(Citizen citizen, MovePlaceItemReq request)
    {
        var home = OwnHomeOf(citizen);
        var (own, find) = FindPlaced(citizen, home, request.ItemUnique);
        var place = FindFree(citizen, home, request.TargetEntity, find.Find.Item);
        Ledger.Change(citizen, goods => goods.Change(own with { Finds = own.Finds.Replace(find, find with { Place = place }) }));
        return FindsIn(home);
    }

    GetAllPlaceRes TakeBack(Citizen citizen, RecyclePlaceItemReq request)
    {
        var home = OwnHomeOf(citizen);
        var (own, find) = FindPlaced(citizen, home, request.ItemUnique);
        Ledger.Change(citizen, goods =>
        {
            goods.Add(find.Find);
            goods.Change(own with { Finds = own.Finds.Remove(find) });
        });
        return FindsIn(home);
    }

    static (OwnedHome Home, PlacedFind Find) FindPlaced(Citizen citizen, SceneKey home, uint number) =>
        citizen.Goods.HomeIn(home.Which) is { } own && own.FindAt(PlaceOf(home.Which, number)) is { } find
            ? (own, find) : throw new RefusedException("Nothing stands there.", Refusal.Gone);

    /// <summary>Returns the place with this number. Refuses if it isn't free, or too small for the item.</summary>
    int FindFree(Citizen citizen, SceneKey home, ulong number, int item)
    {
        var house = Server.Tables.House[home.Which];
        var place = PlaceOf(house.id, (uint)number);
        if (number > uint.MaxValue || place < 0 || place >= FindPlaces.CountIn(house)
            || citizen.Goods.HomeIn(house.id) is not { } own || own.FindAt(place) != null)
            throw new RefusedException("Something stands there.", Refusal.InUse);
        return FindPlaces.Fits(WeightOf(item), house, place) ? place
            : throw new RefusedException("It needs a larger place.", Refusal.PlaceTooSmall);
    }
}
