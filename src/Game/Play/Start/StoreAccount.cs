using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// The player's accounts at the store, one for each server: what one server is told opens no other. All follow one way from a secret
/// that is made by chance for each player folder, and are the same ever after.
[StandIn("a store's own login: none sells the game")]
static class StoreAccount
{
    const string Other = "CUR_ACCOUNT";

    static readonly SecretFile file = new("accounts");

    /// Older folders had one account for all servers. This machine's, and those that knew it by then, keep it: players would lose who
    /// they are there.
    static readonly SecretFile first = new("store-account");

    static string[] firstServers = [];

    static string FirstServers => Path.Combine(DataFolder.Path, "first-servers");

    /// Developers may come as somebody else. Empty for the account of this folder.
    internal static string Name
    {
        get => Preferences.GetString(Other, "");
        set => Preferences.SetString(Other, value);
    }

    /// Before the game speaks with any server.
    internal static void NoteFirstServers()
    {
        try
        {
            if (!first.Exists)
                return;
            if (!File.Exists(FirstServers))
            {
                firstServers = NetManager.KnownServers.Addresses;
                File.WriteAllLines(FirstServers, firstServers);
            }
            firstServers = File.ReadAllLines(FirstServers);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            MLog.Warning?.Log(LogModule.Login + "The servers of before aren't kept: " + fault.Message);
        }
    }

    internal static LoginTapTapReq For(string address)
    {
        var server = new Uri(address);
        var isFirst = server.IsLoopback || firstServers.Contains(KnownServers.NameOf(server));
        var own = isFirst && Read(first) is { } known && JsonSerializer.Deserialize<LoginTapTapReq>(known) is { } account ? account
            : Derive(Read(file) ?? MakeSecret(), KnownServers.NameOf(server));
        return Name == "" ? own : own with { unionid = Name };
    }

    static LoginTapTapReq Derive(string secret, string server)
    {
        const int kid = 8, key = 32, union = 16;
        var bytes = HKDF.DeriveKey(HashAlgorithmName.SHA256, Encoding.UTF8.GetBytes(secret), kid + key + union,
            info: Encoding.UTF8.GetBytes(server));
        return new LoginTapTapReq(Text(0, kid), Text(kid, key), Text(kid + key, union));

        string Text(int start, int length) => Convert.ToHexStringLower(bytes, start, length);
    }

    static string MakeSecret()
    {
        var secret = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        file.Write(secret);
        return secret;
    }

    /// Nobody shall find himself in a new account without a word.
    static string? Read(SecretFile file)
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
}
