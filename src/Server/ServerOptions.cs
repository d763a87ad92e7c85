using System.Net;

namespace Veyra.Server;

/// <summary>Settings of a server. If it listens beyond this machine, all connections are encrypted with a certificate of its own.</summary>
public sealed record ServerOptions(string DataFolder)
{
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Port for game connections; 0 takes any free one.</summary>
    public int GamePort { get; init; } = 7000;

    public int WebPort { get; init; } = 7001;

    /// <summary>
    /// Folder with the packages that the builder has made. Clients download them from here, and the server reads the tables.
    /// </summary>
    public string PackageFolder { get; init; } = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../packages"));

    /// <summary>Ends the server two minutes after the last player has left.</summary>
    public bool EndsWhenEmpty { get; init; }

    /// <summary>Lets all players use the testers' console.</summary>
    public bool TakesCommands { get; init; }

    /// <summary>Maximum number of game connections. Each takes one of the process's file handles, and other parts need some too.</summary>
    public int MostConnections { get; init; } = OpenFiles() / 2;

    /// <summary>Maximum number of connections from one address, which the players of a household or café share.</summary>
    public int MostOfOneAddress { get; init; } = 100;

    /// <summary>Maximum number of connections from one address that haven't logged in yet.</summary>
    public int MostStrangersOfOneAddress { get; init; } = 20;

    /// <summary>Number of accounts that one address may create in an hour. Null means 30, and no limit for this machine.</summary>
    public int? MostNewAccounts { get; init; }

    /// <summary>True if the server runs the city's frames by itself. Tests can turn that off and run each frame themselves.</summary>
    public bool Runs { get; init; } = true;

    /// <summary>Tests set a clock that they move themselves.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Seed for everything random. Null means a different one each time.</summary>
    public int? Seed { get; init; }

    static int OpenFiles()
    {
        const string limits = "/proc/self/limits", name = "Max open files";
        var line = File.Exists(limits) ? File.ReadLines(limits).First(static line => line.StartsWith(name, StringComparison.Ordinal))
            : name;
        var words = line[name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return int.TryParse(words.FirstOrDefault(), out var most) ? most : 10_000;
    }

    /// <summary>Parses the command line. Returns null if it is invalid.</summary>
    internal static ServerOptions? Parse(string[] args)
    {
        var options = new ServerOptions(
            Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "veyra-server"));
        for (var i = 0; i < args.Length; i += 2)
        {
            if (args[i] is "--until-empty" or "--console")
            {
                options = args[i] == "--console" ? options with { TakesCommands = true } : options with { EndsWhenEmpty = true };
                i--;
                continue;
            }
            var value = i + 1 < args.Length ? args[i + 1] : "";
            var isPort = ushort.TryParse(value, out var port);
            switch (args[i])
            {
                case "--address" when IPAddress.TryParse(value, out var address):
                    options = options with { Address = address };
                    break;
                case "--port" when isPort:
                    options = options with { GamePort = port };
                    break;
                case "--web-port" when isPort:
                    options = options with { WebPort = port };
                    break;
                case "--new-accounts" when int.TryParse(value, out var most) && most >= 0:
                    options = options with { MostNewAccounts = most };
                    break;
                case "--data" when value != "":
                    options = options with { DataFolder = value };
                    break;
                case "--packages" when value != "":
                    options = options with { PackageFolder = Path.GetFullPath(value) };
                    break;
                default:
                    return null;
            }
        }
        return options;
    }
}
