using Engine.Platform;

namespace Veyra.Desktop;

/// What the command line says.
sealed record Options(string? Player, string? Scene)
{
    public static Options Parse(string[] args)
    {
        var (player, scene) = ((string?)null, (string?)null);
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
                default:
                    throw new PlatformException($"'{args[i]} {value}' means nothing here. There are --player NAME (letters and digits) and --scene ADDRESS.");
            }
        }
        return new Options(player, scene);
    }
}
