/*
 * Sells homes to players, lets them and their guests in and out, and keeps the finds on their
 * shelves. Requests arrive at the handlers that the constructor registers; whoever wants in passes
 * from there through Send, which opens the scene for a SceneKey, and Make builds such a scene only
 * for a role that owns the house. Where he then stands is settled on arrival: handlers leave a
 * mark in throughGarage or goingOut, and Enter uses it up. The two shelves are tied by number,
 * since a find's UniqueId in one is the CellIndex of its appraisal in the other, so both must
 * change together. Invitations live in memory only.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// The homes that players own: who buys one, who may come in, and what stands on their shelves. Inside, each is a scene of its own.
sealed class Homes : Feature
{
    /// Metres from the door, and seconds for which an invitation can be answered.
    const float AtDoor = 8;
    /// <summary>
    /// Added to Now, which counts whole seconds: asked at 100, one may answer up to and including
    /// 130, and from 131 on it is too late.
    /// </summary>
    const int InvitationSeconds = 30;

    /// What an old home counts for when a new one is bought: one half.
    const int WorthLeft = 2;

    /// <summary>
    /// By role, one list for all of his homes; HouseId tells them apart. Only the things are
    /// stored, while the places on which they stand are worked out anew in FindsIn.
    /// </summary>
    readonly Shelf<GetAllPlaceRes> finds;

    /// <summary>What is known of the finds on a role's shelves that have been appraised: a cell for each, by the find's number.</summary>
    readonly Shelf<BackpackProto> appraised;

    /// Roles that come in through the garage.
    readonly HashSet<ulong> throughGarage = [];

    /// Roles on their way into the street, and which home they leave.
    readonly Dictionary<ulong, int> goingOut = [];

    /// Who has asked whom in, until when, and into which home.
    readonly Dictionary<(ulong Host, ulong Guest), (long Until, SceneKey Home)> invitations = [];

    /// <summary>
    /// A house without a scene of its own gets no door in the city. KeyOf refuses such a house by
    /// the same test.
    /// </summary>
    public Homes(GameServer server) : base(server)
    {
        finds = new(server.Database, "finds");
        appraised = new(server.Database, "appraised-finds");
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
        // An unknown house gives null here, which equals no scene number, so it is turned down
        // like a wrong one. The owner is looked up by his role and not among those present, so a
        // guest's request is judged by what the owner has.
        if (key is not { Owner: not 0, Which: not 0 } || Server.Tables.House.GetValueOrDefault(key.Which)?.subSceneId != key.Number
            || Server.Features.Get<Belongings>().Find(key.Owner) is not { } owner || !Owns(owner, key.Which))
            return null;
        var home = new Home(Universe, key);
        home.Furnish(Server.Tables, Server.Tables.HomeThings);
        return home;
    }

    /// <summary>
    /// A role without any ResidenceInfo owns nothing: the comparison with true turns null into
    /// false.
    /// </summary>
    internal static bool Owns(UserDataProto belongings, int house) => belongings.ResidenceInfo?.HouseList.Exists(own => own.HouseId == house) == true;

    /// <summary>
    /// A price of zero or less marks a house that isn't sold, the same rule by which Buy refuses.
    /// CanPlaceNum is the number of places for finds, from which Arrange also starts.
    /// </summary>
    GetAllCanBuyHouseInfoRes ListForSale(Citizen citizen, GetAllCanBuyHouseInfoReq request)
    {
        var list = new GetAllCanBuyHouseInfoRes();
        foreach (var house in Server.Tables.House.Values)
            if (house.costPrice > 0 && !Owns(citizen.Belongings, house.id))
                list.HouseList.Add(new CanBuyHouseInfo { CfgId = house.id, CanPlaceNum = FindPlaces.CountIn(house) });
        return list;
    }

    /// <summary>
    /// IsOpen is true here whatever the house's openMode is. Who may really come in is decided in
    /// GoIn.
    /// </summary>
    static GetAllHouseRes ListOwn(Citizen citizen)
    {
        var list = new GetAllHouseRes();
        foreach (var own in citizen.Belongings.ResidenceInfo?.HouseList ?? [])
            list.HouseList.Add(new SceneHouse { HouseInfo = new HouseProto { HouseId = own.HouseId, RoleId = citizen.Role.Id }, IsOpen = true });
        return list;
    }

    /// For money, and for half of what the old one cost, whose vehicles and finds move along.
    void Buy(Citizen citizen, BuyHouseReq request)
    {
        var all = citizen.Belongings;
        // It has to exist before houses is taken from it, as that list is changed in place below
        // and then saved with the belongings.
        all.ResidenceInfo ??= new ResidenceCompProto();
        var houses = all.ResidenceInfo.HouseList;
        if (!Server.Tables.House.TryGetValue(request.CfgId, out var house) || house.costPrice <= 0 || Owns(all, house.id))
            throw new RefusedException("It isn't for sale.", Refusal.NotOffered);
        if (citizen.Vitals.IsDead || citizen.Scene is not City)
            throw new RefusedException("One buys a home in the city.", Refusal.NotOffered);
        // Zero means that he gives nothing in return, and old stays null. A number that he doesn't
        // own is refused rather than ignored, as he would otherwise pay the full price without
        // expecting it.
        var old = request.OldCfgId == 0 ? null : Owns(all, request.OldCfgId) ? Server.Tables.House.GetValueOrDefault(request.OldCfgId)
            : throw new RefusedException("It isn't his.", Refusal.OthersThing);
        var garages = Server.Features.Get<Garages>();
        var placed = finds.Find(citizen.Role.Id) ?? new GetAllPlaceRes();
        // Without an old home, old?.id is null and equals no HouseId, so nothing moves, and
        // Arrange gives an empty array instead of null.
        var moving = placed.ItemList.Where(item => item.HouseId == old?.id).ToArray();
        // Shelves and garage are both checked before any money is taken. The new house counts as
        // empty, because he can't own it yet.
        if (Arrange(moving, house) is not { } places || old != null && !garages.HaveRoom(citizen, old.id, house))
            throw new RefusedException("The new one is too small for what he has.", Refusal.TooSmall);
        var news = new UserDataProto();
        // Payment, houses, vehicles and finds belong together: stored apart, a failure between
        // them could cost him the money or the finds. Pay comes before the lists are touched, so
        // an exception from it leaves them as they were.
        Server.Database.Things.Together(() =>
        {
            // A house for 1000, with an old one that cost 600 given in return, costs 1000 - 600 /
            // 2 = 700.
            Server.Features.Get<Belongings>().Pay(citizen,
                [new Cost { costType = ConfigEnum.AnythingFlowType.Money, coinCount = house.costPrice - (old?.costPrice ?? 0) / WorthLeft }], news);
            houses.Add(new OwnedHouseProto { HouseId = house.id });
            if (old != null)
            {
                garages.Move(citizen, old.id, house.id);
                // Find can't come back empty, as Owns has found this house above.
                houses.Remove(houses.Find(own => own.HouseId == old.id)!);
                for (var i = 0; i < moving.Length; i++)
                {
                    // places[i] belongs to moving[i]. The new numbers start from another house's
                    // hundred, so a find that has moved isn't mistaken for one that still waits
                    // for its turn.
                    Renumber(citizen.Role.Id, moving[i], NumberOf(house.id, places[i]));
                    moving[i].HouseId = house.id;
                }
                // The finds in moving are the same objects as in placed, so storing placed stores
                // their new house and numbers.
                finds.Put(citizen.Role.Id, placed);
            }
            Server.Features.Get<Belongings>().Save(citizen);
            return true;
        });
        // Make asks who owns a home only when its scene is made. One that is open already would
        // outlast the sale, so it is ended here, once the change is stored.
        if (old != null)
            Universe.Find(new SceneKey(old.subSceneId, citizen.Role.Id, old.id))?.End();
        // He looks at the doors anew.
        citizen.SeenEntities.RemoveWhere(entity => entity is HomeDoor { House: var seen } && (seen == house || seen == old));
        (news.WalletInfo, news.ResidenceInfo) = (all.WalletInfo, all.ResidenceInfo);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        Server.Features.Get<Contacts>().Happened(citizen, ConfigEnum.PhoneBookTriggerEvent.BoughtPlot, house.plotId);
    }

    /// Into his own, or another's who lets him. From the map, too, unless the police or something else keeps him.
    void GoIn(Citizen citizen, EnterPossessionReq request)
    {
        // Role 0 stands for himself.
        var key = KeyOf(request.RoleId == 0 ? citizen.Role.Id : request.RoleId, request.PossessionCfgId);
        // His own key passes without a question whether he has that house, as Make gives no scene
        // for a home that he doesn't own. Anybody else needs an invitation to this very home, or a
        // house that is open at the moment.
        if (key.Owner != citizen.Role.Id && !IsInvited(citizen, key) && !IsOpen(key))
            throw new RefusedException("Nobody lets him in.", Refusal.NotAskedIn);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        // Whoever stands at the door just walks in. From anywhere else it counts as a trip, and
        // Trips may refuse it.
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
        // Send comes first because it may refuse: a mark set before it would stay behind and lead
        // him into the garage on some later visit.
        Send(citizen, home);
        throughGarage.Add(citizen.Role.Id);
    }

    /// He is in his home, or nearly: from the garage he comes another way. In the street again, he has its door behind him.
    internal override void Enter(Citizen citizen)
    {
        // Both marks are removed before the scene is looked at, so a mark serves for one arrival
        // only, even if he turns up somewhere else than expected.
        lock (Universe.Door)
        {
            if (throughGarage.Remove(citizen.Role.Id) && citizen.Scene is Home && GarageIn(citizen.Scene.Key) is { } garage)
                citizen.Stand(garage.worldEnterPosition, garage.worldEnterRotation);
            // The last condition is true for any row and only gives it a name. The row exists,
            // since the number comes from the key of a home in which he was.
            if (goingOut.Remove(citizen.Role.Id, out var left) && citizen.Scene is City && Server.Tables.House[left] is var house)
                citizen.Stand(FindRoomBefore(house, citizen.Scene), house.exitObjRotation);
        }
    }

    /// Friends come out of one door, and don't stand in each other.
    static Vector3 FindRoomBefore(House house, Scene street)
    {
        const int places = 5;
        // The door's own sideways direction, as long as the distance that people keep from each
        // other.
        var aside = Vector3.Transform(Vector3.UnitX, Angles.ToRotation(house.exitObjRotation)) * Scene.Apart;
        // For i from 0 to 4 the factor is 0, 1, -1, 2, -2: first right before the door, then by
        // turns to either side, farther out each time. When all five are taken he stands before
        // the door anyway.
        return Enumerable.Range(0, places).Select(i => house.exitPosition + aside * ((i + 1) / 2 * (i % 2 * 2 - 1)))
            .FirstOrDefault(street.IsFree, house.exitPosition);
    }

    /// Null for a home without one.
    Garage? GarageIn(SceneKey home) => Server.Tables.Garage.GetValueOrDefault(Server.Tables.House[home.Which].garageId);

    /// Through the door between the rooms and the garage.
    TeleportToPointNtf Pass(Citizen citizen, bool isToGarage)
    {
        // Guests may pass as well, as HomeOf doesn't ask whose home it is. Both points lie in the
        // scene where he already is, and the one in the garage is also where Enter puts whoever
        // comes in that way.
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

    /// <summary>
    /// Who sits in a vehicle or is dead doesn't count as being at the door, however near he is;
    /// GoIn then leaves him to Trips.
    /// </summary>
    bool IsAtDoor(Citizen citizen, int house) =>
        Vector3.Distance(citizen.Role.Place, Server.Tables.House[house].enterPosition) < AtDoor && citizen is { Seat: null, Vitals.IsDead: false };

    void Send(Citizen citizen, SceneKey key)
    {
        // He is there already, which is no error: nothing happens.
        if (citizen.Scene.Key == key)
            return;
        // Opened before he is moved, so that a refusal leaves him where he stands. It can fail
        // even for a valid invitation, when the host has given up that home since.
        var home = Universe.Open(key) ?? throw new RefusedException("There is no such home any more.", Refusal.Gone);
        // When he comes out, he stands before the door.
        if (citizen.Scene is City)
            citizen.Stand(Server.Tables.House[key.Which].exitPosition, Server.Tables.House[key.Which].exitObjRotation);
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, home);
    }

    /// <summary>
    /// Checks the house, not its owner. As the row is known to exist from here on, GoIn's later
    /// steps look it up without asking again.
    /// </summary>
    SceneKey KeyOf(ulong owner, int house) => Server.Tables.House.TryGetValue(house, out var row) && row.subSceneId > 0
        ? new SceneKey(row.subSceneId, owner, house) : throw new RefusedException("There is no such home.", Refusal.NotOffered);

    /// On foot, or in a vehicle of his own from the garage.
    void GoOut(Citizen citizen, LeavePossessionReq request)
    {
        // Asked before the choice below, so that driving out, too, works only from inside a home.
        var home = HomeOf(citizen);
        if (request.VehicleUnique != 0)
        {
            Server.Features.Get<Garages>().DriveOut(citizen, request.VehicleUnique);
            return;
        }
        // Set before he is sent, so that Enter finds it when he reaches the street. Who drives out
        // gets no such mark, and isn't put on foot before the door.
        goingOut[citizen.Role.Id] = home.Which;
        Server.Features.Get<Scenes>().Send(citizen.Role.AccountId, Universe.City);
    }

    /// <summary>
    /// For what guests may do as well, such as looking at the shelves or leaving.
    /// </summary>
    static SceneKey HomeOf(Citizen citizen) =>
        citizen.Scene is Home ? citizen.Scene.Key : throw new RefusedException("He is in no home.", Refusal.NotOffered);

    /// <summary>
    /// For what only the owner may do: inviting, and changing what stands on the shelves. The key
    /// holds a role, so it is compared with the role and not with the account.
    /// </summary>
    static SceneKey OwnHomeOf(Citizen citizen) => HomeOf(citizen) is var home && home.Owner == citizen.Role.Id ? home
        : throw new RefusedException("It isn't his home.", Refusal.OthersThing);

    /// <summary>
    /// Seconds, as Stamp counts milliseconds.
    /// </summary>
    long Now => Universe.Stamp / 1000;

    /// <summary>
    /// Guests are known by account, but a home by its owner's role. Hence the home is compared
    /// here, and not the host's account.
    /// </summary>
    bool IsInvited(Citizen guest, SceneKey home) => invitations.Any(one => one.Key.Guest == guest.Role.AccountId && one.Value.Home == home
        && one.Value.Until >= Now);

    void Invite(Citizen host, InviteOtherIntoHouseReq request)
    {
        var home = OwnHomeOf(host);
        // He must be online and in the world, somebody else than the host, and not in this home
        // already.
        if (Server.Online.GetValueOrDefault(request.TargetAccount)?.Citizen is not { } guest || guest == host || guest.Scene == host.Scene)
            throw new RefusedException("He can't come.", Refusal.Gone);
        // Late ones have to go first, since the check below doesn't look at the time: an
        // invitation that nobody answered would keep the host from ever asking that guest again.
        foreach (var late in invitations.Where(one => one.Value.Until < Now).ToArray())
            invitations.Remove(late.Key);
        // The pair of accounts is the key, without the home, so one open invitation also holds
        // back one into another home of the same host.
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
        // Late invitations are cleared only when somebody invites, so one may still lie here, and
        // its time must be checked as well.
        if (!invitations.TryGetValue((request.SourceAccount, guest.Role.AccountId), out var invitation) || invitation.Until < Now)
            throw new RefusedException("Nobody has asked him.", Refusal.Gone);
        if (request.IsAccept)
        {
            // Trips and Send may both refuse. The invitation is removed only at the end, so he can
            // accept again while it lasts.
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

    /// <summary>
    /// An item without a known weight counts as weightless.
    /// </summary>
    double WeightOf(int item) =>
        Server.Tables.ItemBaseAttribute.GetValueOrDefault(item)?.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT) ?? 0;

    /// The heaviest first, each on the smallest free place that it fits. Null when there is none for one of them.
    int[]? Arrange(PlaceItemProto[] moving, House house)
    {
        // In order of their numbers, and the first that fits is taken. That is the smallest one as
        // long as FindPlaces counts from small to large.
        var free = Enumerable.Range(0, FindPlaces.CountIn(house)).ToList();
        var places = new int[moving.Length];
        // Goes through the finds by weight but keeps their own index i, so the result is in the
        // order of moving. If the second of two is the heavier, places[1] is filled before
        // places[0].
        foreach (var i in Enumerable.Range(0, moving.Length).OrderByDescending(i => WeightOf(moving[i].ItemId)))
        {
            var at = free.FindIndex(place => FindPlaces.Fits(WeightOf(moving[i].ItemId), house, place));
            // One find without a place is enough to give up, and Buy then refuses before anything
            // has changed.
            if (at < 0)
                return null;
            places[i] = free[at];
            free.RemoveAt(at);
        }
        return places;
    }

    /// Finds are known by the place on which they stand.
    static uint NumberOf(int house, int place) => (uint)(house * 100 + place + 1);

    GetAllPlaceRes FindsIn(SceneKey home)
    {
        var all = finds.Find(home.Owner)?.ItemList.Where(item => item.HouseId == home.Which).ToArray() ?? [];
        var list = new GetAllPlaceRes();
        foreach (var item in all)
            list.ItemList.Add(item);
        // Empty places are listed too, with NowItem null. A place's position in this list is
        // therefore its number, on which FreePlace relies. In house 12, place 3 has the Entity 12
        // * 100 + 3 + 1 = 1204.
        for (var place = 0; place < FindPlaces.CountIn(Server.Tables.House[home.Which]); place++)
            list.PointList.Add(new PointProto { Entity = NumberOf(home.Which, place), NowItem = Array.Find(all, item => item.UniqueId == NumberOf(home.Which, place)) });
        return list;
    }

    /// From the bag onto a free place.
    GetAllPlaceRes Place(Citizen citizen, PlaceHouseItemReq request)
    {
        var home = OwnHomeOf(citizen);
        var cell = citizen.Belongings.BackpackInfo!.BackCellList.Find(cell => cell.CellIndex == request.SourceBackpackIndex);
        if (cell?.ItemInfo?.Item is not { Quantity: > 0 } item)
            throw new RefusedException("There is nothing in that cell.", Refusal.TooFewThings);
        // Throws when the place is taken or too small, before anything is written.
        var number = FreePlace(home, request.ContainerEntity, item.PropId);
        var placed = finds.Find(home.Owner) ?? new GetAllPlaceRes();
        placed.ItemList.Add(new PlaceItemProto { HouseId = home.Which, ItemId = item.PropId, UniqueId = number });
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            // Only what has attributes needs a cell of its own. For anything else the item's
            // number is enough, and TakeBack makes it anew from that.
            if (item.Attributes.Count > 0)
            {
                var known = appraised.Find(home.Owner) ?? new BackpackProto();
                known.BackCellList.Add(new BackpackCellProto
                    { CellIndex = (int)number, ItemInfo = new ItemProto { Item = Belongings.PartOf(item, 1) } });
                appraised.Put(home.Owner, known);
            }
            // Comes after the copy above, which is made from what lies in this cell. Bag and
            // shelves are stored together, or the find could end up in both or in neither.
            Server.Features.Get<Belongings>().TakeFrom(citizen, cell.CellIndex, 1, news);
            Server.Features.Get<Belongings>().Save(citizen);
            finds.Put(home.Owner, placed);
            return true;
        });
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        return FindsIn(home);
    }

    GetAllPlaceRes Shift(Citizen citizen, MovePlaceItemReq request)
    {
        var home = OwnHomeOf(citizen);
        var (placed, item) = FindPlaced(home, request.ItemUnique);
        // The place where the find stands now counts as taken, so moving it onto itself is
        // refused.
        var number = FreePlace(home, request.TargetEntity, item.ItemId);
        Server.Database.Things.Together(() =>
        {
            // Changes the item inside placed, so the list must be stored after it.
            Renumber(home.Owner, item, number);
            finds.Put(home.Owner, placed);
            return true;
        });
        return FindsIn(home);
    }

    GetAllPlaceRes TakeBack(Citizen citizen, RecyclePlaceItemReq request)
    {
        var home = OwnHomeOf(citizen);
        var (placed, item) = FindPlaced(home, request.ItemUnique);
        placed.ItemList.Remove(item);
        if (!Server.Database.Things.Together(() =>
        {
            var known = appraised.Find(home.Owner);
            var cell = known?.BackCellList.Find(cell => cell.CellIndex == (int)item.UniqueId);
            // An appraised find comes back with all that was known of it, any other as a plain
            // single piece.
            var thing = cell?.ItemInfo?.Item ?? new NormalItemProto { PropId = item.ItemId, Quantity = 1 };
            // Comes before both lists are stored: with a full bag neither is written, and the find
            // stays on its shelf.
            if (!Server.Features.Get<Belongings>().GiveBack(citizen, thing))
                return false;
            if (cell != null)
            {
                // The next find on this place gets the same number, and would take over this one's
                // appraisal if the cell stayed.
                known!.BackCellList.Remove(cell);
                appraised.Put(home.Owner, known);
            }
            finds.Put(home.Owner, placed);
            return true;
        }))
            throw new RefusedException("The bag is full.", Refusal.BagFull);
        return FindsIn(home);
    }

    /// <summary>Moves a find to another place, with what is known of it. The caller stores the list in which it stands.</summary>
    void Renumber(ulong owner, PlaceItemProto item, uint number)
    {
        // The cell is looked for by the old number, so this must happen before the item gets its
        // new one. Finds that were never appraised have no cell, and only their own number
        // changes.
        if (appraised.Find(owner) is { } known && known.BackCellList.Find(cell => cell.CellIndex == (int)item.UniqueId) is { } cell)
        {
            cell.CellIndex = (int)number;
            appraised.Put(owner, known);
        }
        item.UniqueId = number;
    }

    (GetAllPlaceRes All, PlaceItemProto Item) FindPlaced(SceneKey home, uint number) =>
        finds.Find(home.Owner) is { } all && all.ItemList.Find(item => item.UniqueId == number && item.HouseId == home.Which) is { } item
            ? (all, item) : throw new RefusedException("Nothing stands there.", Refusal.Gone);

    uint FreePlace(SceneKey home, ulong place, int item)
    {
        // No match means that something stands there or that this home has no such place; both are
        // refused alike.
        var at = FindsIn(home).PointList.FindIndex(point => point.Entity == place && point.NowItem == null);
        if (at < 0)
            throw new RefusedException("Something stands there.", Refusal.InUse);
        // The index found is the place's number, as Fits wants it: 1204 in house 12 gives 3. The
        // cast loses nothing, because place has just matched a number that NumberOf made.
        return FindPlaces.Fits(WeightOf(item), Server.Tables.House[home.Which], at) ? (uint)place
            : throw new RefusedException("It needs a larger place.", Refusal.PlaceTooSmall);
    }
}
