using Engine.Platform;
using Veyra.Desktop;

try
{
    using var game = new DesktopGame(Options.Parse(args));
    game.Run();
    return 0;
}
catch (PlatformException missing)
{
    Console.Error.WriteLine(missing.Message);
    return 1;
}
