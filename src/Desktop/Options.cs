/*
 * Turns the command line into one immutable record, or into a PlatformException whose message
 * tells the player what to correct. HelpFor has to be asked before Parse, which knows no help
 * option and would reject it. Addresses pass through IsSafe before they are stored.
 */
using Engine.Platform;
using Veyra.Play.Start;

namespace Veyra.Desktop;

/// <summary>The options of the command line.</summary>
sealed record Options(string? Player, string? Scene, IReadOnlyList<ServerInfo> Servers, string? Assets)
{
    const string Help = """
        ./play                          starts the game, and its server on this machine
        ./play --player NAME            plays as another player, to run two games on one machine
        ./play --server URL             plays on another server; ./server starts one and prints its address
        ./play --server A=URL --server B=URL   lets the player choose a server at the title screen
        ./play --scene ADDRESS          shows any template of the content, such as City/Tour.prefab
        ./play --assets URL             loads the content from a web host
        """;

    /// <summary>Returns the help text if the arguments ask for it, otherwise null.</summary>
    public static string? HelpFor(string[] args) => args.Any(static word => word is "--help" or "-h" or "-?") ? Help : null;

    /// <summary>
    /// Reads the arguments as pairs of option and value. A repeated --server adds another entry,
    /// while for the other options the last value wins.
    /// </summary>
    public static Options Parse(string[] args)
    {
        var player = (string?)null;
        var scene = (string?)null;
        var servers = new List<ServerInfo>();
        var assets = (string?)null;
        for (var i = 0; i < args.Length; i += 2)
        {
            // This comes before the switch, so an unknown word at the end is also reported as
            // lacking a value.
            var value = i + 1 < args.Length ? args[i + 1] : throw new PlatformException($"{args[i]} needs a value.");
            switch (args[i])
            {
                // The name selects the player's folder, so path separators and dots are refused. A
                // value that fails a guard, here or below, ends in the default case.
                case "--player" when value.IndexOfAny(['/', '\\', '.']) < 0:
                    player = value;
                    break;
                case "--scene":
                    scene = value;
                    break;
                // Splits at the first '=' only. With a name there are two parts, without one the
                // address is the only part, and the pattern takes the last part either way.
                case "--server" when value.Split('=', 2) is [.., var address] named && IsSafe(address):
                    // A server without a name is listed by host and port, such as HOST:8443.
                    servers.Add(new ServerInfo(named.Length == 2 ? named[0] : new Uri(address).Authority, address.TrimEnd('/')));
                    break;
                case "--assets" when IsSafe(value):
                    assets = value.TrimEnd('/');
                    break;
                default:
                    throw new PlatformException(
                        $"'{args[i]} {value}' isn't a valid option. The options are --player NAME (letters and digits), --scene ADDRESS, "
                        + $"--server https://HOST:PORT (or several NAME=https://…) and --assets https://HOST:PORT/FOLDER.");
            }
        }
        return new Options(player, scene, servers, assets);
    }

    /// <summary>Returns whether the address may be used. Unencrypted connections are only allowed to this machine.</summary>
    static bool IsSafe(string address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        && (url.Scheme == "https" || url.Scheme == "http" && url.IsLoopback);
}
