using System.Security.Cryptography;
using System.Text.Json;

namespace Veyra.Play.Start;

/// The player's account at the store: made by chance for each player folder, and the same ever after.
[StandIn("a store's own login")]
static class StoreAccount
{
    const string Other = "CUR_ACCOUNT";

    static readonly SecretFile file = new("store-account");

    /// Developers may come as somebody else. Empty for the account of this folder.
    internal static string Name
    {
        get => Preferences.GetString(Other, "");
        set => Preferences.SetString(Other, value);
    }

    internal static LoginTapTapReq Get() => Name == "" ? Own() : Own() with { unionid = Name };

    static LoginTapTapReq Own()
    {
        if (Read() is { } known && JsonSerializer.Deserialize<LoginTapTapReq>(known) is { } account)
            return account;
        var made = new LoginTapTapReq(Random(8), Random(32), Random(16));
        file.Write(JsonSerializer.Serialize(made));
        return made;

        // Nobody shall find himself in a new account without a word.
        static string? Read()
        {
            try
            {
                return file.Read();
            }
            catch (InvalidDataException fault)
            {
                throw new InvalidDataException($"{Phrase.Of("账号文件已损坏，再次登录将使用新账号。")}\n{fault.Message}", fault);
            }
        }

        static string Random(int bytes) => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(bytes));
    }
}
