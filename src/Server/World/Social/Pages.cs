/*
 * Answers two client requests, a search for players and a request for one profile, each limited by
 * a budget per account. Search returns short entries marked with whether the asker follows them.
 * Describe builds the full page in steps from the role, Levels and Skills, and leaves property to
 * AddWealth, which reads what the earlier steps have put into the page.
 */
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Finds players by name or number, and returns their public profiles.</summary>
sealed class Pages : Feature
{
    /// <summary>Maximum number of search results.</summary>
    const int MostFound = 20;

    /// <summary>Maximum length of a search text.</summary>
    const int LongestWord = 40;

    /// <summary>Limit how many searches and profiles each account may request.</summary>
    readonly Budgets<ulong> searches, pages;

    public Pages(GameServer server) : base(server)
    {
        searches = new(server.Clock, perSecond: 1, seconds: 2);
        pages = new(server.Clock, perSecond: 2, seconds: 3);
        Answer(LogicCmd.SearchUser, Search);
        Answer(LogicCmd.GetUser, Describe);
    }

    SearchUserRes Search(Session session, SearchUserReq request)
    {
        // Spent before the text is checked, so an empty or overlong search costs as much as a real
        // one.
        if (!searches.Spend(session.Account, 1))
            throw new RefusedException("The player searches too often.", Refusal.TooOften);
        var word = (request.SearchWord ?? "").Trim();
        // A missing text becomes "" and gives an empty result, as do 41 characters; 40 are still
        // searched. Spaces around the text don't count.
        if (word.Length is 0 or > LongestWord)
            return new SearchUserRes();
        var followed = Server.Features.Get<Follows>();
        var own = followed.Of(session.Account);
        var found = new SearchUserRes();
        foreach (var role in Server.Roles.Search(word, MostFound))
            found.UserList.Add(new PlayerInfo { Player = followed.Describe(role), IsFollow = own.Contains(role.AccountId) });
        return found;
    }

    /// <summary>Returns a player's profile, without private data such as the location.</summary>
    UserRes Describe(Session session, UserReq request)
    {
        if (!pages.Spend(session.Account, 1))
            throw new RefusedException("The player asks for profiles too often.", Refusal.TooOften);
        if (Server.Roles.Find(request.RoleId) is not { } role)
            throw new RefusedException("There is no role with this id.");
        var page = new UserRes
        {
            User = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender },
            RoleLevel = Server.Features.Get<Levels>().Of(role.Id).RoleLevel,
        };
        foreach (var (part, item) in role.Parts)
            page.User.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        Server.Features.Get<Skills>().Describe(role.Id, page);
        // Must follow the creation of page.User, whose RoleId is the key for the ledger.
        AddWealth(page);
        return page;
    }

    /// <summary>Adds the player's homes and vehicles, and the total value of all property, in yuan.</summary>
    void AddWealth(UserRes page)
    {
        // Null for a role without a ledger entry; the lists then stay empty and the savings are 0.
        var own = Server.Features.Get<Ledger>().Find(page.User!.RoleId);
        foreach (var home in own?.Homes ?? [])
            page.HouseList.Add(new OwnedHouseProto { HouseId = home.House });
        foreach (var vehicle in own?.Vehicles ?? [])
            page.VehicleList.Add(new OwnedVehicleProto { ProductId = vehicle.Product });
        page.TreasureEarn = Server.Features.Get<Levels>().Of(page.User.RoleId).TreasureEarn;
        var savings = own?.Money.Where(static money => money.Key != Config.ConfigEnum.MoneyType.Diamond)
            .Sum(static money => money.Value) ?? 0;
        // Sums over the lists filled above, so they must be complete here. A house or product
        // missing from its table adds 0.
        var homes = page.HouseList.Sum(house => Server.Tables.House.GetValueOrDefault(house.HouseId)?.costPrice ?? 0);
        var vehicles = page.VehicleList.Sum(vehicle => Server.Tables.VehicleProduct.GetValueOrDefault(vehicle.ProductId) is { } product
            ? Server.Tables.Cost[product.originalPrice[0]].coinCount : 0);
        // Amounts are in hundredths of a yuan: 20000 + 500000 + 80000 gives 6000.
        page.Worth = (savings + homes + vehicles) / 100;
    }
}
