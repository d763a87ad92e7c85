/*
 * Checks the server's web side over real HTTP requests, and the rules for player names directly.
 * The notice test rewrites notices.json while the server runs and looks at both the web answers
 * and what a logged-in player hears. The package test publishes a tiny package and fetches it with
 * the game's own package classes. Data, packages and cache lie side by side in one temporary
 * folder, which Dispose removes whole.
 */
using System.Security.Cryptography;
using System.Text;
using Engine.Assets;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using Veyra.Server;

namespace ServerTests;

public sealed class WebTests : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public WebTests() => options = new ServerOptions(Path.Combine(folder, "data"))
        { GamePort = 0, WebPort = 0, Clock = clock, PackageFolder = Path.Combine(folder, "packages") };

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Notices_take_effect_as_soon_as_they_are_written()
    {
        await using var server = await GameServer.Start(options);
        // No notices.json has been written yet, so this pins the answers a server gives without
        // one.
        var old = await Player.Post(server, "/platform/android/version?vcode=1", new { vcode = "1.0.0" });
        Assert.Equal(("1", false, true),
            ((string)old["latest_version_code"]!, (bool)old["is_force_update"]!, (bool)old["close_hot_update"]!));
        Assert.Equal(0, (int)(await Login())["code"]!);

        using var ada = await Player.Login(server, "ada");
        Write("""{ "Marquee": "Rain!" }""");
        Assert.Equal((PushSystemMessageType.Marquee, "Rain!"), await ada.Hear());
        Write("""
            { "LatestVersionCode": 5, "OldestVersionCode": 3, "Announcement": "明天见", "Marquee": "Rain!", "Closed": "Back at noon.",
              "News": { "zh-TW": { "Title": "新", "Content": "電車" } } }
            """);
        // The marquee text is the same as before, so the next message Ada hears must be the
        // maintenance one and not "Rain!" again.
        Assert.Equal((PushSystemMessageType.ServerMaintenance, "Back at noon."), await ada.Hear());
        // OldestVersionCode is 3, so 2 must update and 3, the boundary itself, need not.
        Assert.True((bool)(await Player.Post(server, "/platform/android/version?vcode=2", new { }))["is_force_update"]!);
        Assert.False((bool)(await Player.Post(server, "/platform/android/version?vcode=3", new { }))["is_force_update"]!);
        var notice = await Player.Post(server, "/platform/notice", new { });
        Assert.Equal(("明天见", true), ((string)notice["Content"]!, (bool)notice["CloseNotice"]!["game_close"]!));
        // Compares the values in the order the answer lists them, so moving a property breaks this
        // as much as changing a text.
        Assert.Equal(["", "", "", "", "新", "電車", "Rain!"],
            (await Player.Post(server, "/notice", new { })).AsObject().Select(static entry => (string)entry.Value!));
        Assert.Equal((2001, "Back at noon."), ((int)(await Login())["code"]!, (string)(await Login())["msg"]!));

        // Call this only once the server has started: WriteAllText doesn't create the data folder,
        // and neither does the test. Turning the clock spares a real wait before the server
        // notices the new file.
        void Write(string notices)
        {
            File.WriteAllText(Path.Combine(options.DataFolder, "notices.json"), notices);
            clock.Turn(TimeSpan.FromSeconds(2));
        }

        Task<System.Text.Json.Nodes.JsonNode> Login() =>
            Player.Post(server, "/taptap_login", new { kid = "a", mac_key = "b", unionid = "c" });
    }

    [Fact]
    public async Task Only_packages_can_be_downloaded()
    {
        Directory.CreateDirectory(options.PackageFolder);
        // The hash of the content serves as file name, asset hash and bundle name alike, and the 3
        // below is the content's length in bytes.
        var hash = Convert.ToHexStringLower(SHA256.HashData("Leo"u8));
        File.WriteAllText(Path.Combine(options.PackageFolder, hash), "Leo");
        File.WriteAllText(Path.Combine(options.PackageFolder, PackageManifest.VersionFileName("P")), "v1.2");
        var manifest = new PackageManifest("P", "v1.2",
            [new PackedAsset(new AssetInfo("People/Leo.txt", "text", 3, hash), new PackageBundle(hash, 3), 0)]);
        File.WriteAllBytes(Path.Combine(options.PackageFolder, PackageManifest.FileName("P", "v1.2")), manifest.Write());

        await using var server = await GameServer.Start(options);
        var package = new AssetPackage("P", null, Path.Combine(folder, "cache"),
            new WebPackageHost(HttpProxy.Client, server.WebAddress + "/win/1.0.0"));
        // The version has to be known first, because the manifest's file name contains it; Open
        // then finds the asset through that manifest.
        await package.UpdateManifestAsync(await package.RequestVersionAsync(patience), patience);
        Assert.Equal("Leo", new StreamReader(package.Open("People/Leo.txt"), Encoding.UTF8).ReadToEnd());
        // The encoded slashes keep the client from folding the dots away before sending. The
        // second path aims from the package folder at the data folder beside it.
        foreach (var path in new[] { "nothing", "..%2Fdata%2Faccounts.db", "%2Fetc%2Fpasswd", ".." })
            Assert.False((await HttpProxy.Client.GetAsync($"{server.WebAddress}/win/1.0.0/{path}")).IsSuccessStatusCode, path);
    }

    /// <summary>
    /// Verdict 0 accepts a name, 1 refuses its length or characters, and 3 refuses a word in it,
    /// even when disguised by case, punctuation, digits or full-width letters. Combining marks are
    /// fine in moderation: two on one letter pass, while five, or one at the start, don't.
    /// Characters that show as nothing or as a blank are refused, but a plain space inside a name
    /// is allowed.
    /// </summary>
    [Theory]
    [InlineData("Leo 12", 0)]
    [InlineData("小明", 0)]
    [InlineData("L", 1)]
    [InlineData(" Leo", 1)]
    [InlineData("Le\no", 1)]
    [InlineData("Le\u200bo", 1)]
    [InlineData("Le\ud800o", 1)]
    [InlineData("123456789012345678901", 1)]
    [InlineData("Ad-M1in!", 3)]
    [InlineData("官方小助手", 3)]
    [InlineData("ａｄｍｉｎ", 3)]
    [InlineData("\u3164\u3164", 1)]
    [InlineData("Leo\uffa0", 1)]
    [InlineData("Leo\u2800", 1)]
    [InlineData("Le\u034fo", 1)]
    [InlineData("\u0301Leo", 1)]
    [InlineData("Rene\u0301", 0)]
    [InlineData("สมชาย", 0)]
    [InlineData("Vie\u0323\u0302t", 0)]
    [InlineData("Leo\u0301\u0302\u0303\u0304\u0305", 1)]
    public void Names_are_checked_for_length_characters_and_refused_words(string name, int verdict) =>
    Assert.Equal((NameVerdict)verdict, new NameRules(Path.Combine(folder, "words")).Judge(ref name));
}
