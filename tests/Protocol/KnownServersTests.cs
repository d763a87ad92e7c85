/*
 * Checks which certificates KnownServers accepts, and that it finds its entries again in the file.
 * The file starts with a text that a player may have left, a first instance adds a server, and a
 * second one reads the result.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public sealed class KnownServersTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("veyra-tests").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Players may edit the file: it can contain empty lines, words, and a last line without an end.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("\n\n")]
    [InlineData("my servers\n")]
    [InlineData("other:7000 0123")]
    [InlineData("other:7000 0123\n ")]
    public void A_new_server_is_shown_to_the_player_and_remembered(string text)
    {
        var file = Path.Combine(folder, "known");
        File.WriteAllText(file, text);
        var own = Certificate("own");
        var others = Certificate("others");
        var known = new KnownServers(file);
        Assert.True(known.Trusts("city:7000", own));
        Assert.Equal(("city:7000", KnownServers.Fingerprint(own)), Assert.Single(known.New));
        // A second instance knows only what the file holds, so this fails if the new entry was
        // joined to an unfinished last line.
        known = new KnownServers(file);
        Assert.True(known.Trusts("city:7000", own));
        Assert.True(known.Trusts("city:7001", own));
        Assert.False(known.Trusts("city:7000", others));
        Assert.Equal(!text.Contains("other"), known.Trusts("other:7000", others));
        // The address with port 7001 doesn't count as new: if the file names the other server, the
        // list stays empty.
        Assert.Equal(text.Contains("other") ? 0 : 1, known.New.Count);
    }

    System.Security.Cryptography.X509Certificates.X509Certificate2 Certificate(string name) =>
        ServerCertificate.LoadOrCreate(Path.Combine(folder, name));
}
