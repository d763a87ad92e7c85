using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Gives every role certain gifts once, also roles that are older than the gift. Gifts already given are stored.</summary>
sealed class Gifts(GameServer server) : Feature(server)
{
    readonly Shelf<HadGifts> shelf = new(server.Database, "gifts");

    internal bool HasHad(Citizen citizen, int gift) => shelf.Find(citizen.Role.Id)?.Numbers.Contains(gift) == true;

    internal bool HasHadAny(Citizen citizen) => shelf.Find(citizen.Role.Id) != null;

    /// <summary>
    /// Calls <paramref name="give"/> if the player hasn't had this gift yet. If that returns false, the gift is offered again another time.
    /// The number of a gift is any that no other gift uses.
    /// </summary>
    internal void Give(Citizen citizen, int gift, Func<bool> give)
    {
        var had = shelf.Find(citizen.Role.Id) ?? new HadGifts([]);
        if (had.Numbers.Contains(gift))
            return;
        Server.Database.SavedThings.Together(() =>
        {
            if (!give())
                return false;
            had.Numbers.Add(gift);
            shelf.Put(citizen.Role.Id, had);
            return true;
        });
    }
}
