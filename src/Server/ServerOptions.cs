using System.Net;

namespace Veyra.Server;

/// Beyond this machine the server speaks only encrypted, with a certificate of its own.
public sealed record ServerOptions(string DataFolder)
{
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// 0 takes any that is free.
    public int GamePort { get; init; } = 7000;

    public int WebPort { get; init; } = 7001;

    /// What the builder has packed; players download it from here, and the server reads the tables.
    public string PackageFolder { get; init; } = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../packages"));

    /// Ends by itself a while after the last player has left.
    public bool EndsWhenEmpty { get; init; }

    /// Everybody who plays here may use the testers' console.
    public bool TakesCommands { get; init; }

    /// Game connections. Each takes one of the files that the process may have open, and others need some too.
    public int MostConnections { get; init; } = OpenFiles() / 2;

    /// Players of one house, or of one café, share an address.
    public int MostOfOneAddress { get; init; } = 100;

    /// Who hasn't logged in yet.
    public int MostStrangersOfOneAddress { get; init; } = 20;

    /// Accounts that one address may make in an hour; a house full of players needs fewer. Null: 30, and any number on this machine.
    public int? MostNewAccounts { get; init; }

    /// <summary>False if a test makes the frames of the city by hand.</summary>
    public bool Runs { get; init; } = true;

    /// Tests turn it by hand.
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>With the same number, all that is left to chance happens in the same way. Null: each time in another way.</summary>
    public int? Seed { get; init; }

    static int OpenFiles()
    {
        const string limits = "/proc/self/limits", name = "Max open files";
        var line = File.Exists(limits) ? File.ReadLines(limits).First(static line => line.StartsWith(name, StringComparison.Ordinal))
            : name;
        var words = line[name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return int.TryParse(words.FirstOrDefault(), out var most) ? most : 10_000;
    }

    /// Null when the line can't be understood.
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
