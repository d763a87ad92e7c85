using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Finds players by name or number, and tells what everybody may know of them.
sealed class Pages : Feature
{
    const int MostFound = 20, LongestWord = 40;

    readonly Dictionary<ulong, (Budget Search, Budget Page)> budgets = [];

    public Pages(GameServer server) : base(server)
    {
        Answer(LogicCmd.SearchUser, Search);
        Answer(LogicCmd.GetUser, Describe);
    }

    SearchUserRes Search(Session session, SearchUserReq request)
    {
        if (!BudgetOf(session).Search.Spend(1))
            throw new RefusedException("He searches too often.", Refusal.TooOften);
        var word = (request.SearchWord ?? "").Trim();
        if (word.Length is 0 or > LongestWord)
            return new SearchUserRes();
        var followed = Server.Features.Get<Follows>();
        var own = followed.Of(session.Account);
        var found = new SearchUserRes();
        foreach (var role in Server.Roles.Search(word, MostFound))
            found.UserList.Add(new PlayerInfo { Player = followed.Describe(role), IsFollow = own.Contains(role.AccountId) });
        return found;
    }

    /// No place, no letters, no secrets.
    UserRes Describe(Session session, UserReq request)
    {
        if (!BudgetOf(session).Page.Spend(1))
            throw new RefusedException("He asks too often.", Refusal.TooOften);
        if (Server.Roles.Find(request.RoleId) is not { } role)
            throw new RefusedException("There is no such role.");
        var page = new UserRes
        {
            User = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender },
            RoleLevel = Server.Features.Get<Levels>().Of(role.Id),
        };
        foreach (var (part, item) in role.Parts)
            page.User.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        AddWealth(page);
        return page;
    }

    /// His homes and vehicles, and what they and his money come to, in whole units.
    void AddWealth(UserRes page)
    {
        var own = Server.Features.Get<Ledger>().Find(page.User!.RoleId);
        foreach (var home in own?.Homes ?? [])
            page.HouseList.Add(new OwnedHouseProto { HouseId = home.House });
        foreach (var vehicle in own?.Vehicles ?? [])
            page.VehicleList.Add(new OwnedVehicleProto { ProductId = vehicle.Product });
        page.TreasureEarn = Server.Features.Get<Levels>().Find(page.User.RoleId).TreasureEarn;
        page.Worth = ((own?.Money.Where(static money => money.Key != Config.ConfigEnum.MoneyType.Diamond).Sum(static money => money.Value) ?? 0)
            + page.HouseList.Sum(house => Server.Tables.House.GetValueOrDefault(house.HouseId)?.costPrice ?? 0)
            + page.VehicleList.Sum(vehicle => Server.Tables.VehicleProduct.GetValueOrDefault(vehicle.ProductId) is { } product
                ? Server.Tables.Cost[product.originalPrice[0]].coinCount : 0)) / 100;
    }

    (Budget Search, Budget Page) BudgetOf(Session session)
    {
        lock (budgets)
            return budgets.TryGetValue(session.Account, out var budget) ? budget : budgets[session.Account] =
                (new Budget(Server.Clock, perSecond: 1, seconds: 2), new Budget(Server.Clock, perSecond: 2, seconds: 3));
    }
}
