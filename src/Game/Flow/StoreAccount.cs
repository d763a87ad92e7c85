using System.Security.Cryptography;
using System.Text.Json;
using Engine;

namespace Veyra.Gameplay.Flow;

/// The player's account at the store: made by chance for each player folder, and the same ever after.
[StandIn("a store's own login")]
static class StoreAccount
{
    static readonly SecretFile file = new("store-account");

    internal static LoginTapTapReq Get()
    {
        if (file.Read() is { } known && JsonSerializer.Deserialize<LoginTapTapReq>(known) is { } account)
            return account;
        var made = new LoginTapTapReq(Random(8), Random(32), Random(16));
        file.Write(JsonSerializer.Serialize(made));
        return made;

        static string Random(int bytes) => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(bytes));
    }
}
