using Engine.Platform;

namespace Veyra.Desktop;

/// What the command line says.
sealed record Options(string? Player, string? Scene, string? Server)
{
    public static Options Parse(string[] args)
    {
        var (player, scene, server) = ((string?)null, (string?)null, (string?)null);
        for (var i = 0; i < args.Length; i += 2)
        {
            var value = i + 1 < args.Length ? args[i + 1] : throw new PlatformException($"{args[i]} needs a value.");
            switch (args[i])
            {
                case "--player" when value.IndexOfAny(['/', '\\', '.']) < 0:
                    player = value;
                    break;
                case "--scene":
                    scene = value;
                    break;
                case "--server" when Uri.TryCreate(value, UriKind.Absolute, out var url) && url.Scheme is "https" or "http" && (url.Scheme == "https" || url.IsLoopback):
                    server = value.TrimEnd('/');
                    break;
                default:
                    throw new PlatformException($"'{args[i]} {value}' means nothing here. There are --player NAME (letters and digits), --scene ADDRESS and --server https://HOST:PORT.");
            }
        }
        return new Options(player, scene, server);
    }
}
