using System.Text.Json;
using Veyra.Play.Start;

namespace GameTests;

public class StoreAccountTests
{
    /// <summary>
    /// The data folder is older than the separate accounts for each server. It knew one server then, and has seen another since.
    /// </summary>
    [Fact]
    public void Known_servers_keep_the_old_account_and_new_ones_get_their_own()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("veyra-tests").FullName;
        var known = Path.Combine(DataFolder.Path, "known-servers");
        var old = new LoginTapTapReq("k", "m", "u");
        new SecretFile("store-account").Write(JsonSerializer.Serialize(old));
        File.WriteAllText(known, "known:7001 0123");
        StoreAccount.NoteFirstServers();
        File.AppendAllText(known, "\nlate:7001 4567\n");
        StoreAccount.NoteFirstServers();

        string[] servers = ["https://known:7001", "http://127.0.0.1:7001", "http://localhost:9", "https://late:7001", "https://known:7002",
            "https://new"];
        var accounts = Array.ConvertAll(servers, StoreAccount.For);
        Assert.Equal([old, old, old], accounts[..3]);
        Assert.Equal(4, accounts.Distinct().Count());
        Assert.Equal(accounts, Array.ConvertAll(servers, StoreAccount.For));
        Directory.Delete(DataFolder.Path, recursive: true);
    }
}
