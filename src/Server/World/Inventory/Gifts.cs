using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// What every role gets once, also those who were there before it was given. What somebody has had is stored, so it never comes anew.
sealed class Gifts(GameServer server) : Feature(server)
{
    readonly Shelf<HadGifts> shelf = new(server.Database, "gifts");

    internal bool HasHad(Citizen citizen, int gift) => shelf.Find(citizen.Role.Id)?.Numbers.Contains(gift) == true;

    internal bool HasHadAny(Citizen citizen) => shelf.Find(citizen.Role.Id) != null;

    /// Asks to give it to who hasn't had it yet. Where that can't be done now, he gets it another time. A gift goes by any number of its own.
    internal void Give(Citizen citizen, int gift, Func<bool> give)
    {
        var had = shelf.Find(citizen.Role.Id) ?? new HadGifts([]);
        if (had.Numbers.Contains(gift))
            return;
        Server.Database.Things.Together(() =>
        {
            if (!give())
                return false;
            had.Numbers.Add(gift);
            shelf.Put(citizen.Role.Id, had);
            return true;
        });
    }
}
