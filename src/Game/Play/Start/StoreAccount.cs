using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// Creates the player's accounts at the store. Each server gets an account of its own, so no server can use it to log in elsewhere. All are
/// derived from one random secret in the player's folder.
/// </summary>
[StandIn("the login of a store, because no store sells the game yet")]
static class StoreAccount
{
    const string Other = "CUR_ACCOUNT";

    static readonly SecretFile file = new("accounts");

    /// <summary>
    /// The single account that older versions used for all servers. Local servers, and those that were known at the time, keep it, because
    /// the player's progress there depends on it.
    /// </summary>
    static readonly SecretFile first = new("store-account");

    static string[] firstServers = [];

    static string FirstServers => Path.Combine(DataFolder.Path, "first-servers");

    /// <summary>Another account name, for developers; empty for the account of this folder.</summary>
    internal static string Name
    {
        get => Preferences.GetString(Other, "");
        set => Preferences.SetString(Other, value);
    }

    /// <summary>Saves the list of the servers that know the old account. Call it before the first connection to any server.</summary>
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
            MLog.Warning?.Log(LogModule.Login + "The list of servers with the old account can't be saved: " + fault.Message);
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

    /// <summary>
    /// Reads a file with accounts. Throws if it is damaged, because the player has to know that the next login uses a new account.
    /// </summary>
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
