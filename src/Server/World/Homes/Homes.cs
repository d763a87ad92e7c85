using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>
/// Manages the homes of players: their sale, their visitors, and the finds on their shelves. The inside of each home is a scene of its own.
/// </summary>
sealed class Homes : Feature
{
    /// <summary>Maximum distance in metres from the door to go in.</summary>
    const float AtDoor = 8;

    /// <summary>Seconds for which an invitation is valid.</summary>
    const int InvitationSeconds = 30;

    /// <summary>Divisor for the price of the old home when it is traded in for a new one.</summary>
    const int WorthLeft = 2;

    /// <summary>Roles that enter a home through the garage.</summary>
    readonly HashSet<ulong> throughGarage = [];

    /// <summary>Roles on their way from a home into the street, with the home that they leave.</summary>
    readonly Dictionary<ulong, int> goingOut = [];

    /// <summary>Invitations, with their end as Unix time in seconds, and the home.</summary>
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

    /// <summary>Creates the inside of a home, as long as the role owns it.</summary>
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

    /// <summary>
    /// Sells a home to the player. An old one can be traded in for half of its price; its vehicles and finds move into the new one.
    /// </summary>
    void Buy(Citizen citizen, BuyHouseReq request)
    {
        if (!Server.Tables.House.TryGetValue(request.CfgId, out var house) || house.costPrice <= 0
            || citizen.Goods.HomeIn(house.id) != null)
            throw new RefusedException("This home isn't for sale, or the player already owns it.", Refusal.NotOffered);
        if (citizen.Vitals.IsDead || citizen.Scene is not City)
            throw new RefusedException("Homes can only be bought in the city.", Refusal.NotOffered);
        var home = request.OldCfgId == 0 ? null : citizen.Goods.HomeIn(request.OldCfgId)
            ?? throw new RefusedException("The player doesn't own the home to be exchanged.", Refusal.OthersThing);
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
        // Makes the doors appear anew, with the new owner.
        citizen.SeenEntities.RemoveWhere(entity => entity is HomeDoor { House: var seen } && (seen == house || seen == old));
        Server.Features.Get<Contacts>().Happened(citizen, ConfigEnum.PhoneBookTriggerEvent.BoughtPlot, house.plotId);
    }

    /// <summary>
    /// Enters the player's own home, or another one that is open or to which the player is invited. That is possible from anywhere, unless
    /// the player is wanted or busy.
    /// </summary>
    void GoIn(Citizen citizen, EnterPossessionReq request)
    {
        var key = KeyOf(request.RoleId == 0 ? citizen.Role.Id : request.RoleId, request.PossessionCfgId);
        if (key.Owner != citizen.Role.Id && !IsInvited(citizen, key) && !IsOpen(key))
            throw new RefusedException("The player hasn't been invited to this home.", Refusal.NotAskedIn);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        if (!IsAtDoor(citizen, key.Which))
            Server.Features.Get<Trips>().Check(citizen);
        if (request.IsInGarage)
            LeadIntoGarage(citizen, key);
        else
            Send(citizen, key);
    }

    /// <summary>Sends a player into the garage of a home. The caller must have checked that this is allowed.</summary>
    internal void LeadIntoGarage(Citizen citizen, SceneKey home)
    {
        Send(citizen, home);
        throughGarage.Add(citizen.Role.Id);
    }

    /// <summary>Places a player who enters a home through the garage, or comes out into the street.</summary>
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
        {
            if (throughGarage.Contains(citizen.Role.Id) && citizen.Scene is Home && GarageIn(citizen.Scene.Key) is { } garage)
                citizen.Stand(garage.worldEnterPosition, garage.worldEnterRotation);
            if (goingOut.TryGetValue(citizen.Role.Id, out var left) && citizen.Scene is City && Server.Tables.House[left] is var house)
                citizen.Stand(FindRoomBefore(house, citizen.Scene), house.exitObjRotation);
        }
    }

    /// <summary>
    /// Forgets the way that the player came. That happens after the entry, because a connection that is lost before it has to be followed
    /// by another entry at the same place.
    /// </summary>
    internal override void Arrive(Citizen citizen)
    {
        throughGarage.Remove(citizen.Role.Id);
        goingOut.Remove(citizen.Role.Id);
    }

    /// <summary>Returns a free place in front of the door, so that friends who leave together stand side by side.</summary>
    static Vector3 FindRoomBefore(House house, Scene street)
    {
        const int places = 5;
        var aside = Vector3.Transform(Vector3.UnitX, Angles.ToRotation(house.exitObjRotation)) * Scene.Apart;
        return Enumerable.Range(0, places).Select(i => house.exitPosition + aside * ((i + 1) / 2 * (i % 2 * 2 - 1)))
            .FirstOrDefault(street.IsFree, house.exitPosition);
    }

    /// <summary>Returns null if the home has no garage.</summary>
    Garage? GarageIn(SceneKey home) => Server.Tables.Garage.GetValueOrDefault(Server.Tables.House[home.Which].garageId);

    /// <summary>Moves the player between the rooms and the garage.</summary>
    TeleportToPointNtf Pass(Citizen citizen, bool isToGarage)
    {
        var garage = GarageIn(HomeOf(citizen)) ?? throw new RefusedException("This home has no garage.", Refusal.NotOffered);
        return isToGarage ? citizen.Scene.Teleport(citizen, garage.worldEnterPosition, garage.worldEnterRotation)
            : citizen.Scene.Teleport(citizen, garage.houseEnterPosition, garage.houseEnterRotation);
    }

    /// <summary>Tells whether visitors can enter without an invitation. Most homes are open while their owner is inside.</summary>
    bool IsOpen(SceneKey home) => Server.Tables.House[home.Which].openMode switch
    {
        ConfigEnum.HouseOpenMode.Open => true,
        ConfigEnum.HouseOpenMode.Normal => Universe.Find(home)?.People.Any(one => one.Role.Id == home.Owner) == true,
        _ => false,
    };

    bool IsAtDoor(Citizen citizen, int house) =>
        Vector3.Distance(citizen.Role.Place, Server.Tables.House[house].enterPosition) < AtDoor
        && citizen is { Seat: null, Vitals.IsDead: false };

    void Send(Citizen citizen, SceneKey key)
    {
        if (citizen.Scene.Key == key)
            return;
        var home = Universe.Open(key) ?? throw new RefusedException("This home no longer exists.", Refusal.Gone);
        // After a visit to the home, the player comes out in front of its door.
        if (citizen.Scene is City)
            citizen.Stand(Server.Tables.House[key.Which].exitPosition, Server.Tables.House[key.Which].exitObjRotation);
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, home);
    }

    SceneKey KeyOf(ulong owner, int house) => Server.Tables.House.TryGetValue(house, out var row) && row.subSceneId > 0
        ? new SceneKey(row.subSceneId, owner, house) : throw new RefusedException("There is no home with this number.", Refusal.NotOffered);

    /// <summary>Leaves a home, on foot or in one of the player's own vehicles.</summary>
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
        citizen.Scene is Home ? citizen.Scene.Key : throw new RefusedException("The player isn't in a home.", Refusal.NotOffered);

    static SceneKey OwnHomeOf(Citizen citizen) => HomeOf(citizen) is var home && home.Owner == citizen.Role.Id ? home
        : throw new RefusedException("The player isn't in a home of their own.", Refusal.OthersThing);

    long Now => Universe.Stamp / 1000;

    bool IsInvited(Citizen guest, SceneKey home) => invitations.Any(one => one.Key.Guest == guest.Role.AccountId && one.Value.Home == home
        && one.Value.Until >= Now);

    void Invite(Citizen host, InviteOtherIntoHouseReq request)
    {
        var home = OwnHomeOf(host);
        if (Server.Online.GetValueOrDefault(request.TargetAccount)?.Citizen is not { } guest || guest == host || guest.Scene == host.Scene)
            throw new RefusedException("The invited player can't come.", Refusal.Gone);
        foreach (var late in invitations.Where(one => one.Value.Until < Now).ToArray())
            invitations.Remove(late.Key);
        if (invitations.ContainsKey((host.Role.AccountId, guest.Role.AccountId)))
            throw new RefusedException("The other player was already invited a moment ago.", Refusal.TooOften);
        var until = Now + InvitationSeconds;
        invitations[(host.Role.AccountId, guest.Role.AccountId)] = (until, home);
        guest.Session.Push(LogicCmd.UpdateUserLogicData, new UserLogicData { Residence = new LogicResidenceProto
        {
            GetList =
            {
                new GetHouseInviteProto
                {
                    SourceAccount = host.Role.AccountId, SourceRoleName = host.Role.Name, TargetPossession = home.Which, ValidStamp = until,
                },
            },
        } });
    }

    void Reply(Citizen guest, ReplyInviteInfoReq request)
    {
        if (!invitations.TryGetValue((request.SourceAccount, guest.Role.AccountId), out var invitation) || invitation.Until < Now)
            throw new RefusedException("The player has no valid invitation to this home.", Refusal.Gone);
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

    double WeightOf(int item) => ItemAttributes.WeightOf(Server.Tables.ItemBaseAttribute, item);

    /// <summary>
    /// Arranges the finds of the old home in the new one: the heaviest first, each on the smallest free place that it fits. Throws if there
    /// isn't enough room.
    /// </summary>
    ImmutableArray<PlacedFind> Arrange(ImmutableArray<PlacedFind> moving, House house)
    {
        var free = Enumerable.Range(0, FindPlaces.CountIn(house)).ToList();
        var placed = moving.ToBuilder();
        foreach (var i in Enumerable.Range(0, moving.Length).OrderByDescending(i => WeightOf(moving[i].Find.Item)))
        {
            var at = free.FindIndex(place => FindPlaces.Fits(WeightOf(moving[i].Find.Item), house, place));
            if (at < 0)
                throw new RefusedException("The new home is too small for the player's finds.", Refusal.TooSmall);
            placed[i] = moving[i] with { Place = free[at] };
            free.RemoveAt(at);
        }
        return placed.ToImmutable();
    }

    /// <summary>Returns the number by which clients know a place, and the find on it.</summary>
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

    /// <summary>Moves a find from the bag to a free place.</summary>
    GetAllPlaceRes Place(Citizen citizen, PlaceHouseItemReq request)
    {
        var home = OwnHomeOf(citizen);
        if (citizen.Goods.Bag.HeapIn(request.SourceBackpackIndex) is not { } heap)
            throw new RefusedException("The cell of the bag is empty.", Refusal.TooFewThings);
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
            ? (own, find) : throw new RefusedException("There is no find at this place.", Refusal.Gone);

    /// <summary>Returns the index of the place with this number. Throws if it isn't free, or is too small for the item.</summary>
    int FindFree(Citizen citizen, SceneKey home, ulong number, int item)
    {
        var house = Server.Tables.House[home.Which];
        var place = PlaceOf(house.id, (uint)number);
        if (number > uint.MaxValue || place < 0 || place >= FindPlaces.CountIn(house)
            || citizen.Goods.HomeIn(house.id) is not { } own || own.FindAt(place) != null)
            throw new RefusedException("This place is taken or doesn't exist.", Refusal.InUse);
        return FindPlaces.Fits(WeightOf(item), house, place) ? place
            : throw new RefusedException("The find needs a larger place.", Refusal.PlaceTooSmall);
    }
}
